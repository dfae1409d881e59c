import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { SocialFieldsParam, SocialListReply } from './directory.provider';

/** What a search for partners asks for; it travels as JSON and sends exactly what it is given. */
export interface PartnerSearchParams {
  /** JSON text of a domain. */
  search?: string;
  fields?: SocialFieldsParam;
  sorting?: string;
  page?: number;
  step?: number;
  /** Part of the partners' names. */
  name?: string;
  /** Only those whom the user follows. */
  follow?: true;
}

export interface SocialFollowParams {
  /** A partner's id, whatever record was followed. */
  id: number;
}

/** Following, and the search for partners of the community. */
@Injectable({ providedIn: 'root' })
export class VantorDataService {
  private readonly odoo = inject(OdooProvider);

  /** Begins to follow a partner, or ends it. */
  setFollow(partnerId: number): Promise<unknown> {
    return this.odoo.sendRequest('/website_wall/wall/toggle_follow', { id: partnerId } satisfies SocialFollowParams);
  }

  /** @public For fans of a partner. The server takes the id for one's, whatever the model. */
  setFans(id: number, _model: string): Promise<unknown> {
    return this.setFollow(id);
  }

  getCommunitys<T>(params: PartnerSearchParams): Promise<SocialListReply<T>> {
    return this.odoo.sendRequest('/website/app/search/follow', params);
  }
}
