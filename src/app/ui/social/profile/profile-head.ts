import { inject } from '@angular/core';
import type { Pair, Text } from '@core/server/types';
import type { SocialKind, SocialRecord } from '@data/directory/social-actions.service';
import { SocialPictures } from '@data/social-pictures';
import type { SharedRecord } from '../share/share-social-menu.component';

/** What the head of a profile shows and offers of a record; what is missing has no control. */
export interface ProfileHead {
  title: string;
  subtitle?: string;
  /** Addresses of pictures; without a cover the app's own shows. */
  cover?: string;
  picture: string;
  /** Stands in for a picture that doesn't come. */
  isPerson?: boolean;
  /** The model and the id of the record whose QR code is offered. */
  qr?: readonly [model: string, id: number];
  share?: readonly [model: string, data: SharedRecord];
  actions?: { kind: SocialKind; record: SocialRecord; follow: boolean };
}

type Group = SocialRecord & { display_name: string; partner_id: Pair; website_url: Text };

/** The head of a business, an organization or a group; a screen changes what differs. */
export function injectGroupHead(): (group: Group) => ProfileHead {
  const pictures = inject(SocialPictures);
  return (group) => ({
    title: group.display_name,
    cover: pictures.cover(group.partner_id && group.partner_id[0]),
    picture: pictures.address('generic.group', group.id, 80, 80),
    qr: ['generic.group', group.id],
    share: ['generic.group', group],
    actions: { kind: 'group', record: group, follow: true },
  });
}
