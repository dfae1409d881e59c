import { inject, Injectable } from '@angular/core';
import type { SocialEvent } from '../events/events.models';
import { SocialPictures } from '../social-pictures';
import {
  DirectoryProvider,
  type SocialFieldsParam,
  type SocialListParams,
  type SocialListReply,
} from './directory.provider';

/** What a member is linked to. */
export type MemberKind = 'club' | 'group' | 'company' | 'services' | 'events';

/** Events come as `event_ids`, all else as `items`. */
export interface MemberReply<T> {
  items?: T[];
  event_ids?: SocialEvent[];
}

/** The professionals of the directory: users who belong to a business, organization or group. */
@Injectable({ providedIn: 'root' })
export class MembersDataService {
  private readonly directory = inject(DirectoryProvider);
  private readonly pictures = inject(SocialPictures);

  getMembers<T>(params: SocialListParams): Promise<SocialListReply<T>> {
    return this.directory.read('/app/members', params);
  }

  /** All records of a kind that belong to a member; `member` is the user's id. */
  getMembersDatasMore<T>(
    kind: MemberKind,
    { fields, member }: { fields?: SocialFieldsParam; member?: number },
  ): Promise<MemberReply<T>> {
    return this.directory.post(`/app/member/${kind}`, { fields, member });
  }

  getMembersImg(userId: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('res.users', userId, width, height);
  }
}
