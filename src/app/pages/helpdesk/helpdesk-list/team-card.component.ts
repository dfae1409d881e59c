/*
 * Shows one team and turns taps into outputs; the list around it supplies the row and decides
 * where each tap leads.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { TeamRow } from '@data/helpdesk/helpdesk.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A team in a list. */
@Component({
  selector: 'team-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe, RecordCardComponent, TranslatePipe],
  templateUrl: './team-card.component.html',
})
export class TeamCardComponent {
  readonly team = input.required<TeamRow>();
  /**
   * False unless the parent binds it, so a card counts as not editable by default.
   */
  readonly canEdit = input(false);
  /**
   * No output carries a value, as the list takes the id from its own row.
   */
  readonly open = output();
  readonly view = output();
  readonly edit = output();
}
