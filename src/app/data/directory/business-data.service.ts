/*
 * Puts the businesses' own addresses and picture model in front of the shared directory and
 * picture services. It keeps no data, so each call goes straight through to them.
 */
import { inject, Injectable } from '@angular/core';
import { SocialPictures } from '../social-pictures';
import {
  DirectoryProvider,
  type GenericGroupCreateForm,
  type GenericGroupCreateReply,
  type SocialListParams,
  type SocialListReply,
} from './directory.provider';

/** The businesses of the directory. */
@Injectable({ providedIn: 'root' })
export class BusinessDataService {
  private readonly directory = inject(DirectoryProvider);
  private readonly pictures = inject(SocialPictures);

  /**
   * `T` is the caller's word for the records in the reply; it has to match the fields that the
   * params ask for, as nothing here checks it.
   */
  getBusiness<T>(params: SocialListParams): Promise<SocialListReply<T>> {
    return this.directory.read('/app/generic_groups/company', params);
  }

  createBusiness(form: GenericGroupCreateForm): Promise<GenericGroupCreateReply> {
    return this.directory.create('/app/company/create', form);
  }

  getBusinessImg(id: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('generic.group', id, width, height);
  }
}
