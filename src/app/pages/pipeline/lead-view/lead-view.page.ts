/*
 * Shows one lead and lets the user convert it. The line under the heading and the badge come from
 * prospect and stageBadge, while the tags are fetched separately from the lead that is shown.
 * Conversion runs through the pipeline service, and the page then leaves for the list of leads, to
 * which the record no longer belongs.
 */
import { Component, inject } from '@angular/core';
import { CrmDataService } from '@data/erp/crm-data.service';
import { type Lead, leadViewModel } from '@data/erp/pipeline.models';
import { PipelineService } from '@data/erp/pipeline.service';
import { AddressLinePipe } from '@ui/basics/address-line/address-line';
import { CrmViewRatingPipe } from '@ui/basics/filters/crm-view-rating.pipe';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { TagBadgesComponent } from '@ui/basics/tag-badges/tag-badges.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { prospect, stageBadge } from '../lead-head';

/** One lead, with whom to call; from here it is turned into an opportunity. */
@Component({
  selector: 'app-lead-view',
  imports: [
    AddressLinePipe,
    CrmViewRatingPipe,
    FieldRowComponent,
    LoadedComponent,
    RecordTabDirective,
    RecordViewComponent,
    TagBadgesComponent,
  ],
  templateUrl: './lead-view.page.html',
})
export class LeadViewPage extends RecordViewPage<Lead> {
  private readonly crm = inject(CrmDataService);
  private readonly pipeline = inject(PipelineService);

  /**
   * The action's test needs type among the fields that are read: an undefined type also differs
   * from 'opportunity', so the button would then show for opportunities too.
   */
  protected override readonly table: ViewTable<Lead> = {
    model: 'crm.lead',
    fields: leadViewModel,
    // A missing revenue or probability counts as 0, so a lead with neither reads as a zero amount
    // at 0%.
    subtitle: (lead) => prospect(lead, this.translate),
    badge: stageBadge,
    actions: [
      {
        label: 'CRM_BTN_TURN_IN_OPPORTUNITY',
        // It may have become one although the answer was lost.
        when: ({ type }) => type !== 'opportunity',
        run: ({ id }) => this.pipeline.convert(id),
        leave: () => this.router.navigateByUrl('/app/sales/leads'),
      },
    ],
    hasMessages: true,
    editAddress: '/app/sales/lead-edit/',
  };

  protected readonly tags = this.view.related((lead) => this.crm.getCRMIds(lead));
}
