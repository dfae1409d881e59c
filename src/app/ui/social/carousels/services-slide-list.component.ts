/*
 * Shows services as slides in a carousel, with a photo, a name and a price. The component passes
 * itself to the carousel frame and takes its records from the inherited items(). The price goes
 * through the amount pipe, and the photo is asked for by the service's own id. The inline styles
 * add a fixed photo height to the shared slide style, so slides keep their shape whatever picture
 * arrives.
 */
import { Component, inject } from '@angular/core';
import { PROFILES } from '@data/directory/profile-addresses';
import { ServicesDataService } from '@data/directory/services-data.service';
import type { Service } from '@data/directory/services.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CardDirective } from '../cards/frame/card.directive';
import { Carousel, type CarouselTable } from './carousel';
import { CarouselFrameComponent } from './carousel-frame.component';

/** The most viewed services. */
@Component({
  selector: 'services-slide-list',
  imports: [AmountPipe, CardDirective, CarouselFrameComponent, InsteadDirective],
  template: `
    <carousel-frame [carousel]="this">
      <ng-template let-service [cardOf]="items()">
        <img
          class="slide-photo"
          loading="lazy"
          instead="assets/imgs/placeholder.svg"
          [alt]="service.display_name"
          [src]="services.getServicesImg(service.id, 200, 175)"
        />
        <h3 class="cut">{{ service.display_name }}</h3>
        <p class="price">{{ service.website_price | amount }}</p>
      </ng-template>
    </carousel-frame>
  `,
  styleUrl: './slide.css',
  styles: `
    .slide-photo {
      width: 100%;
      height: 128px;
    }
    .price {
      font: var(--vq-head);
    }
  `,
})
export class ServicesSlideListComponent extends Carousel<Service> {
  protected readonly services = inject(ServicesDataService);

  /**
   * Public, unlike the fields that only this template reads: the frame is given the component
   * itself and couldn't reach a protected member.
   */
  readonly table: CarouselTable = {
    title: 'SERVICES_FAV_TITLE',
    icon: 'products-custom',
    listAddress: '/app/services',
    votes: 'service',
  };

  protected override readonly profiles = PROFILES.service;
}
