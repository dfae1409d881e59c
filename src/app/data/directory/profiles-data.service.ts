import { inject, Injectable } from '@angular/core';
import { SocialPictures } from '../social-pictures';

/** Pictures of partners and flags of their countries. */
@Injectable({ providedIn: 'root' })
export class ProfilesDataService {
  private readonly pictures = inject(SocialPictures);

  getCommunityImgViewTop(partnerId: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('res.partner', partnerId, width, height);
  }

  /** The server's flags are 24 by 16. */
  getPartnerFlag32x32(countryId: number | false | undefined): string {
    return this.pictures.address('res.country', countryId, 24, 16);
  }
}
