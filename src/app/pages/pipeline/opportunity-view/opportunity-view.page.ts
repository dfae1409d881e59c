/*
 * Shows a single opportunity and offers the actions that start a quotation, mark it won or lost,
 * or move it to another stage. The table describes all this for the inherited record view; its
 * functions get the shown opportunity and hand the work to PipelineService or the router. Marking
 * as lost and changing the stage first ask through the same selection sheet, and the answer
 * becomes the second argument of run. Stages and tags hang on the shown opportunity, while the
 * reasons for a loss are read on entering.
 */
import { Component, inject } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { OpeningState } from '@core/navigation/page-life';
import { scoped } from '@core/navigation/scope';
import type { IdNamePair, Pair } from '@core/server/types';
import { Loadable } from '@core/tools/loadable';
import { TONES } from '@data/code-tone';
import { CrmDataService } from '@data/erp/crm-data.service';
import { type Opportunity, opportunityViewModel } from '@data/erp/pipeline.models';
import { PipelineService } from '@data/erp/pipeline.service';
import { CrmViewRatingPipe } from '@ui/basics/filters/crm-view-rating.pipe';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { TagBadgesComponent } from '@ui/basics/tag-badges/tag-badges.component';
import { SelectSheet } from '@ui/forms/select/select-sheet';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { prospect, stageBadge } from '../lead-head';

/** Neither won nor lost. */
const isOpen = ({ active, probability }: Opportunity) => active && probability !== 100;

/** One opportunity, which moves through its stages until it is won or lost, and starts quotations. */
@Component({
  selector: 'app-opportunity-view',
  imports: [
    CounterComponent,
    CrmViewRatingPipe,
    FieldRowComponent,
    LoadedComponent,
    RecordTabDirective,
    RecordViewComponent,
    TagBadgesComponent,
  ],
  templateUrl: './opportunity-view.page.html',
})
export class OpportunityViewPage extends RecordViewPage<Opportunity> {
  private readonly crm = inject(CrmDataService);
  private readonly pipeline = inject(PipelineService);
  private readonly sheet = inject(SelectSheet);

  protected override readonly table: ViewTable<Opportunity> = {
    model: 'crm.lead',
    fields: opportunityViewModel,
    subtitle: (opportunity) => prospect(opportunity, this.translate),
    badge: (opportunity) =>
      opportunity.active ? stageBadge(opportunity) : { text: this.translate('CRM_LOST'), tone: TONES.failed },
    actions: [
      {
        label: 'CRM_NEW_QUOTATION',
        when: isOpen,
        quiet: true,
        run: ({ id }) => this.router.navigateByUrl(scoped('/app/sales/quotation-add', { opportunity: id })),
      },
      { label: 'CRM_MARK_WON', when: isOpen, run: ({ id }) => this.pipeline.markWon(id) },
      {
        label: 'CRM_MARK_LOST',
        // Wider than isOpen: a won opportunity, active at 100, can still be marked lost. An
        // inactive one at 0 can't, being lost already.
        when: ({ active, probability }) => active || probability >= 100,
        before: () => this.chooseReason(),
        // With the pair [4, 'Too expensive'] markLost gets 4; with null, for no reason, it gets
        // undefined.
        run: ({ id }, reason: IdNamePair | null) => this.pipeline.markLost(id, reason?.[0]),
      },
      {
        label: 'CRM_CHANGE_STAGE',
        // Neither an unread list, which is undefined, nor an empty one, whose length is 0, lets
        // the action show.
        when: () => this.statesList.value()?.length,
        atOnce: true,
        before: ({ stage_id }) => this.choose('CRM_CHANGE_STAGE', this.statesList.value() ?? [], stage_id),
        run: ({ id }, [stage]: IdNamePair) => this.pipeline.changeStage(id, stage),
      },
    ],
    hasMessages: true,
    editAddress: '/app/sales/opportunity-edit/',
  };

  protected readonly tags = this.view.related((opportunity) => this.crm.getCRMIds(opportunity));
  /**
   * The table names this list only inside arrow functions, so it may be declared below the table.
   */
  private readonly statesList = this.view.related((opportunity) => this.pipeline.stagesFor(opportunity));
  private readonly lostReasonList = new Loadable<IdNamePair[]>();

  protected override enter(opened?: OpeningState): void {
    // Not awaited, so that the reasons don't hold up the screen. When they aren't there in time,
    // chooseReason reads them itself.
    void this.lostReasonList.renew(() => this.crm.getCRMViewLostReason());
    super.enter(opened);
  }

  protected openMeetings({ id }: Opportunity): void {
    void this.router.navigateByUrl(scoped('/app/sales/meetings', { data: id }));
  }

  protected openQuotations({ id }: Opportunity): void {
    void this.router.navigateByUrl(scoped('/app/sales/quotations', { opportunity: id }));
  }

  /** The reason, null for none, or undefined when the user thinks better of it. */
  private async chooseReason(): Promise<IdNamePair | null | undefined> {
    // An empty list counts as read: ?? asks the server again only when there is no value at all.
    const reasons = this.lostReasonList.value() ?? (await this.readReasonsNow());
    // Without reasons the sheet doesn't open, and the undefined passes through as if the user had
    // cancelled.
    const reason = reasons && (await this.choose('CRM_REASON_FOR_LOST', reasons));
    // A confirmed sheet without a choice gives false; null keeps that apart from undefined, which
    // means cancelled.
    return reason === false ? null : reason;
  }

  /** For reasons that didn't come with the screen. Gives nothing once the screen was left. */
  private async readReasonsNow(): Promise<IdNamePair[] | undefined> {
    // Taken before the wait, as it has to remember the screen that asked; after the wait it could
    // be another one.
    const isStillHere = this.navigator.here();
    const reasons = await this.loading.during(this.crm.getCRMViewLostReason());
    return isStillHere() ? reasons : undefined;
  }

  /** False when confirmed without a choice. */
  private choose(title: TextKey, items: IdNamePair[], chosen: Pair = false): Promise<Pair | undefined> {
    return this.sheet.open({
      title: this.translate(title),
      items,
      chosen,
      cancelLabel: this.translate('COMUN_BTN_CANCEL'),
      allowsNone: true,
      searchable: false,
    });
  }
}
