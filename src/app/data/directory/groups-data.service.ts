/*
 * Binds the directory's shared reading, creating and picture addressing to the endpoints and the
 * model of groups. It keeps no records itself, so every read or creation goes to the provider.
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

/** The groups of the directory. */
@Injectable({ providedIn: 'root' })
export class GroupsDataService {
  private readonly directory = inject(DirectoryProvider);
  private readonly pictures = inject(SocialPictures);

  getGroups<T>(params: SocialListParams): Promise<SocialListReply<T>> {
    return this.directory.read('/app/generic_groups/group', params);
  }

  /**
   * A creation that the server declines can still resolve, with a false status, so check that
   * before using the id.
   */
  createGroups(form: GenericGroupCreateForm): Promise<GenericGroupCreateReply> {
    return this.directory.create('/app/group/create', form);
  }

  getGroupsImg(id: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('generic.group', id, width, height);
  }
}
