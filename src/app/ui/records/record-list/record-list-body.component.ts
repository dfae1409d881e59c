import { Component, computed, contentChild, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { RecordRow } from '@core/server/types';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { GroupSeparatorTitlePipe } from '@ui/basics/filters/group-separator-title.pipe';
import { ScrollsAlongDirective } from '@ui/basics/header/scrolls-along.directive';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { PulledDirective } from '@ui/lists/refresher/pulled.directive';
import type { ListGroup } from './list-group';
import { sumText } from './list-sums';
import { RecordCardDirective } from './record-card.directive';
import type { RecordList } from './record-list';
import { RecordRowsComponent } from './record-rows.component';

/** A list without its header: rows or groups that scroll and can be pulled, and the totals. The card stands inside. */
@Component({
  selector: 'record-list-body',
  imports: [
    GroupSeparatorTitlePipe,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    IonFooter,
    IonRefresher,
    IonRefresherContent,
    PulledDirective,
    ReadFailureComponent,
    RecordRowsComponent,
    ScrollsAlongDirective,
    TranslatePipe,
  ],
  templateUrl: './record-list-body.component.html',
  styleUrl: './record-list-body.component.css',
})
export class RecordListBodyComponent<T extends RecordRow> {
  readonly list = input.required<RecordList<T>>();
  /** For a frame that hands on the card that stands inside itself. */
  readonly card = input<RecordCardDirective<T>>();
  /** Rows can be dragged by the `<ion-reorder>` in their card, and the list can't be pulled. */
  readonly dragging = input(false);

  private readonly ownCard = contentChild<RecordCardDirective<T>>(RecordCardDirective);

  protected readonly template = computed(() => (this.card() ?? this.ownCard()!).template);
  protected readonly sumText = sumText;

  protected titleOf(group: ListGroup<T>): unknown {
    return this.list().table.groupTitle?.(group.parameter, group.value()) || group.value();
  }
}
