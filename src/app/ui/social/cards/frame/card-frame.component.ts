/*
 * Draws the rows of a `CardList` with the card template that stands inside the tag. Rows are
 * grouped into sections, and a section far from the screen loses its cards but keeps its measured
 * height, so the scroll position holds. Loading, the empty box and the toggle are read from the
 * list itself; the frame keeps no records of its own.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, type ElementRef, input, viewChildren } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { inSections } from '@ui/lists/sections';
import type { CardList } from './card-list';
import { CardDirective } from './card.directive';
import { farSections } from './far-sections';

/** Cards in a section. */
const SECTION = 5;

/** Spinner, cards, "see more" and the empty box of a card list. Inside it stands the card: `ng-template [cardOf]`. */
@Component({
  selector: 'card-frame',
  imports: [InfoBoxComponent, NgTemplateOutlet, TranslatePipe],
  template: `
    @let list = this.list();
    @if (list.showLoading()) {
      <div class="next-page"><span class="spinner"></span></div>
    }
    @for (section of sections(); track $index) {
      <section #box [style.height.px]="far().get(box)" [attr.data-rows]="far().has(box) ? section.length : null">
        @if (!far().has(box)) {
          @for (record of section; track record.id) {
            <ng-container [ngTemplateOutlet]="card().template" [ngTemplateOutletContext]="{ $implicit: record }" />
          }
        }
      </section>
    } @empty {
      @if (list.hasLoadList()) {
        <app-info-box iconName="information-circle-outline" [msgText]="'COMUN_LABEL_NODATALIST' | translate" />
      }
    }
    @if (list.canToggle()) {
      <button
        type="button"
        class="button quiet"
        [attr.aria-expanded]="!list.seeMore()"
        (click)="list.changeAccordeon()"
      >
        {{ (list.seeMore() ? 'COMUN_SEE_MORE' : 'COMUN_SEE_LESS') | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      padding-block: calc(var(--vq-space-3) / 2);
    }
    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--vq-space-3);
      padding: calc(var(--vq-space-3) / 2) var(--card-inset, var(--vq-space-4));
      box-sizing: border-box;
      contain: content;
    }
    button.button {
      display: flex;
      margin: var(--vq-space-2) auto;
    }
  `,
})
export class CardFrameComponent<T extends { id: number }> {
  readonly list = input.required<CardList<T>>();

  /**
   * Required: a frame without an `ng-template [cardOf]` inside throws when this is read.
   */
  protected readonly card = contentChild.required<CardDirective<T>>(CardDirective);
  /**
   * Built from the rows drawn so far, not from all items, so sections are added as the list grows.
   * Twelve rows make sections of 5, 5 and 2.
   */
  protected readonly sections = computed(() => inSections(this.list().drawn.rows(), SECTION));
  private readonly boxes = viewChildren<ElementRef<Element>>('box');
  /**
   * Has to follow `boxes`, which it takes as its argument, and to run while the component is
   * constructed, as it creates an effect. Up to ten sections, or 50 cards, nothing is removed. The
   * heights are keyed by element, which is why the template tracks sections by index: a section
   * keeps its element when rows are added.
   */
  protected readonly far = farSections(this.boxes);
}
