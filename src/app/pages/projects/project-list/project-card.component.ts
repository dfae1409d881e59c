import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import { callButton } from '@data/erp/button-call';
import type { ProjectRow } from '@data/projects/projects.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** A project in a list. */
@Component({
  selector: 'project-card',
  imports: [CardButtonComponent, CardFactComponent, DateMultiFormatPipe, IconComponent, TranslatePipe],
  templateUrl: './project-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class ProjectCardComponent {
  private readonly odoo = inject(OdooProvider);
  private readonly loading = inject(LoadingService);

  readonly project = input.required<ProjectRow>();
  readonly open = output();
  readonly view = output();
  readonly edit = output();

  protected readonly isFavorite = linkedSignal(() => this.project().is_favorite);
  private isToggling = false;

  protected async onClickToogleFavorite(): Promise<void> {
    if (this.isToggling) return;
    this.isToggling = true;
    // The heart doesn't wait for a slow line.
    const wasFavorite = this.isFavorite();
    this.isFavorite.set(!wasFavorite);
    const { lang, uid } = this.odoo.getContext();
    const params = { action: 237, view_type: 'kanban', model: 'project.project', _push_me: false };
    try {
      const context = { lang, tz: false, uid, params };
      await callButton(this.odoo, 'project.project', 'toggle_favorite', this.project().id, context);
    } catch (failure) {
      this.isFavorite.set(wasFavorite);
      this.loading.showError(failure);
    }
    this.isToggling = false;
  }
}
