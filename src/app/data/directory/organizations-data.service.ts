/*
 * Reads and creates organizations through `DirectoryProvider` and builds the addresses of their
 * pictures. It holds no state of its own, and a request that fails rejects the promise the caller
 * gets.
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

/** The organizations of the directory. */
@Injectable({ providedIn: 'root' })
export class OrganizationsDataService {
  private readonly directory = inject(DirectoryProvider);
  private readonly pictures = inject(SocialPictures);

  getOrganizations<T>(params: SocialListParams): Promise<SocialListReply<T>> {
    return this.directory.read('/app/generic_groups/club', params);
  }

  createOrganizations(form: GenericGroupCreateForm): Promise<GenericGroupCreateReply> {
    return this.directory.create('/app/club/create', form);
  }

  /** An organization shows the picture of its partner. */
  getOrganizationsImg(partnerId: number | false | undefined, width?: number, height?: number): string {
    // Model and id change together: 40 gives `res.partner` with 40, while false, undefined or 0
    // goes on with `generic.group`.
    return this.pictures.address(partnerId ? 'res.partner' : 'generic.group', partnerId, width, height);
  }
}
