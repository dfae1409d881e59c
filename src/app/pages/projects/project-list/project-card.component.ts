/*
 * Shows one project and reports taps without acting on them. The events carry no value, so the
 * list that places the card has to know which project it gave to it, and does the navigating and
 * saving itself.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { ProjectRow } from '@data/projects/projects.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** A project in a list. */
@Component({
  selector: 'project-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe, RecordCardComponent, TranslatePipe],
  templateUrl: './project-card.component.html',
})
export class ProjectCardComponent {
  readonly project = input.required<ProjectRow>();
  /**
   * Stays false unless the parent sets it.
   */
  readonly canEdit = input(false);
  readonly open = output();
  readonly view = output();
  readonly edit = output();
  /**
   * Asks for the mark to be switched; the card doesn't change the project itself.
   */
  readonly favorite = output();
}
