/*
 * Draws any carousel from the subclass that hands itself in: the frame takes the title, records
 * and actions from it and the look of a card from the projected template. Clicks go back to the
 * carousel, on a card's upper part to openRecord, on the title or the tile for more to openList.
 * The votes stand outside the cardBody element.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { SocialRecord } from '@data/directory/social-actions.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SocialActionsComponent } from '../actions/social-actions.component';
import { CardBodyDirective } from '../cards/frame/card-body.directive';
import { CardDirective } from '../cards/frame/card.directive';
import { Carousel } from './carousel';

/** Title, cards with their votes, and the tile for more. Inside it stands a card's upper part: `ng-template [cardOf]`. */
@Component({
  selector: 'carousel-frame',
  imports: [CardBodyDirective, IconComponent, NgTemplateOutlet, SocialActionsComponent, TranslatePipe],
  template: `
    @let carousel = this.carousel();
    @let table = carousel.table;
    <h2>
      <button type="button" class="slide-title" (click)="carousel.openList()">
        {{ table.title | translate }}
        <span class="badgenumber">{{ carousel.itemsCount() }}</span>
      </button>
    </h2>
    <div class="home-slides">
      @for (record of carousel.items(); track record.id) {
        <article class="quor-card">
          <div (cardBody)="carousel.openRecord(record)">
            <ng-container [ngTemplateOutlet]="card().template" [ngTemplateOutletContext]="{ $implicit: record }" />
          </div>
          @if (table.votes) {
            <social-actions [kind]="table.votes" [record]="record" />
          }
        </article>
      }
      @if (carousel.hasMore()) {
        <button
          type="button"
          class="quor-card see-more"
          [attr.aria-label]="('COMUN_SEE_MORE' | translate) + ' ' + (table.title | translate)"
          (click)="carousel.openList()"
        >
          <app-icon [name]="table.icon" />
          {{ 'COMUN_SEE_MORE' | translate }}
        </button>
      }
    </div>
  `,
  styleUrl: './carousel-frame.component.css',
})
export class CarouselFrameComponent<T extends SocialRecord> {
  readonly carousel = input.required<Carousel<T>>();

  /**
   * Required, so a host without an ng-template that carries cardOf fails with an error. Only its
   * template is used; the records come from carousel.items(), and each reaches the host's let
   * variable as $implicit.
   */
  protected readonly card = contentChild.required<CardDirective<T>>(CardDirective);
}
