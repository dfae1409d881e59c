/*
 * Finds the partner that a link names, works out which profile shows it and navigates there. The
 * read takes time, so a tap on another link or a change of screen meanwhile makes its answer void.
 * Picture addresses are passed through to the shared service.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Newest } from '@core/tools/newest';
import { SocialPictures } from '../social-pictures';
import { type FoundPartner, foundPartnerModel } from './community.models';
import { profileOf } from './profile-addresses';
import { VantorDataService } from './vantor-data.service';

/** Partners of the community: their pictures and the way to their screen. */
@Injectable({ providedIn: 'root' })
export class CommunityDataService {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly pictures = inject(SocialPictures);
  private readonly partners = inject(VantorDataService);

  private readonly openings = new Newest();

  getCommunityImgViewTop(partnerId: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('res.partner', partnerId, width, height);
  }

  /** Opens the partner that a link names: as a professional if its first user belongs to a group. */
  async onSelect_Partner(id: number): Promise<void> {
    // Both checks have to be taken before the read. If partner 5 is asked for and then 8, the
    // answer for 5 no longer counts, even when it comes last.
    const isNewest = this.openings.start();
    const isStillHere = this.navigator.here();
    try {
      const search = JSON.stringify([['id', '=', id]]);
      const fields = { items: foundPartnerModel };
      const { items } = await this.partners.getCommunitys<FoundPartner>({ search, fields });
      const partner = items[0];
      // An unknown id and a failed read are only logged: the user stays on the screen and the
      // promise still resolves.
      if (!partner) console.warn(`There is no partner ${id}.`);
      else if (isNewest() && isStillHere()) await this.router.navigateByUrl(profileOf(partner).join(''));
    } catch (error) {
      console.error(error);
    }
  }
}
