/*
 * Lists groups as cards and leads from a card to its details, services and members. Opening the
 * page refreshes the current group and then reads the list, while a switch of group reads the list
 * alone; both go through `loadCards`, which hands the read to the inherited `load`. The result
 * lands in `content`, from which the signals for the template are derived. The way to the members
 * needs a read of its own first, because the target screen filters by user ids.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { scoped } from '@core/navigation/scope';
import { OdooProvider } from '@core/server/odoo.provider';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { genericGroupEDITModel, type GroupMember, type OwnGroup } from '@data/directory/generic-group.models';
import { readRecords } from '@data/erp/read-records';
import { IonContent } from '@ionic/angular/ion-content';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { GroupSwitchComponent } from '@ui/forms/group-switch/group-switch.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import {
  USER_GROUP_GRAVON_CLUB_ADMIN,
  USER_GROUP_GRAVON_COMPANY_ADMIN,
  USER_GROUP_GRAVON_GROUP_ADMIN,
} from '../../../../config';
import { CurrentGroupPage } from '../current-group.page';
import { OwnGroupCardComponent } from './own-group-card.component';

/**
 * Goes along when a card's details are opened. It repeats this page's route as plain text, so a
 * change of the route has to be made here as well.
 */
const OWN_ADDRESS = '/app/genericgroups/my-genericgroups-config';
/**
 * One of these rights is enough for `canWrite`.
 */
const ADMINISTRATORS = [USER_GROUP_GRAVON_COMPANY_ADMIN, USER_GROUP_GRAVON_GROUP_ADMIN, USER_GROUP_GRAVON_CLUB_ADMIN];

/** "Configure Business": the user's first ten groups, and links for the first one, which is the current group. */
@Component({
  selector: 'app-my-generic-groups-config',
  imports: [
    GroupSwitchComponent,
    IconComponent,
    InfoBoxComponent,
    IonContent,
    OwnGroupCardComponent,
    PageHeaderComponent,
    ReadFailureComponent,
    SectionHeadingComponent,
    TranslatePipe,
  ],
  templateUrl: './my-genericgroups-config.page.html',
  styleUrls: ['../current-group.css', './my-genericgroups-config.page.css'],
})
export class MyGenericGroupsConfigPage extends CurrentGroupPage<OwnGroup[]> {
  private readonly odoo = inject(OdooProvider);
  private readonly router = inject(Router);
  private readonly groups = inject(GenericGroupDataService);

  /**
   * Also empty before the first read has ended, so an empty list does not yet mean that the user
   * has no group.
   */
  protected readonly datas = computed(() => this.content.value() ?? []);
  /**
   * Waits for the read to end; otherwise the still empty list of allowed groups would count as "no
   * group" during loading.
   */
  protected readonly noGenericGroup = computed(
    () => this.content.state() === 'there' && !this.currentGroup.allowed_generic_group().length,
  );
  /** The same for every card; the server decides for the single group. */
  protected readonly canWrite = computed(() =>
    ADMINISTRATORS.some((right) => this.users.belongsGroup(this.user(), right)),
  );

  /**
   * The limit of the search. Nothing here asks for a further page, so an eleventh group does not
   * appear.
   */
  private readonly maxListItems = 10;
  private readonly runner = injectActionRunner();

  /**
   * The refresh has to come first, because `getListData` looks at the allowed groups. If it fails,
   * the chain is rejected and the list is not read.
   */
  protected override init(isReturn?: boolean): void {
    this.loadCards(() => this.currentGroup.refresh().then(() => this.getListData()), isReturn);
  }

  protected override afterSwitch(): void {
    this.loadCards(() => this.getListData());
  }

  protected onClick_AddService({ id }: OwnGroup): void {
    void this.router.navigateByUrl(scoped('/app/services/service-add', { generic_id: id }));
  }

  protected onClick_EditDetail({ id }: OwnGroup): void {
    void this.router.navigateByUrl(`/app/genericgroups/genericgroup-edit/${id}`);
  }

  protected onClick_ViewDetail({ id }: OwnGroup): void {
    void this.groups.onDinamicGenericGroup(id, OWN_ADDRESS);
  }

  /**
   * This screen takes the id as `filter_id`, whereas adding a service hands it over as
   * `generic_id`.
   */
  protected onClick_ViewServices({ id }: OwnGroup): void {
    void this.router.navigateByUrl(scoped('/app/services/services', { filter_id: id }));
  }

  /** A failure leaves the screen as it is, without a word. */
  protected onClick_ViewMembers({ member_ids }: OwnGroup): void {
    const read = () => readRecords<GroupMember>(this.odoo, 'generic.group.member', member_ids, ['user_id']);
    const open = (members: GroupMember[]) => {
      // Members without a user are left out: [7, 'A'], false and [9, 'B'] become [7, 9].
      const member_filter_ids = members.flatMap(({ user_id }) => (user_id ? [user_id[0]] : []));
      return this.router.navigateByUrl(scoped('/app/professionals/professionals', { member_filter_ids }));
    };
    void this.runner.run({
      // The catch logs the failure and yields undefined, which the check in `leave` stops. An
      // empty array passes that check, so a group without members still opens the screen, with an
      // empty filter.
      run: () => read().catch(console.error),
      leave: (members: GroupMember[] | null) => members && open(members),
    });
  }

  protected onClick_Events(): void {
    void this.router.navigateByUrl('/app/events');
  }

  private loadCards(reading: () => Promise<OwnGroup[]>, isReturn?: boolean): void {
    // Outside a return the user is cleared before the read starts, and `canWrite`, which depends
    // on it, is worked out again. On a return the user stays as it was.
    if (!isReturn) this.user.set(undefined);
    void this.load(reading, isReturn);
  }

  private async getListData(): Promise<OwnGroup[]> {
    // Without an allowed group the answer is an empty list, and no request is sent.
    if (!this.currentGroup.allowed_generic_group().length) return [];
    const { odoo, maxListItems } = this;
    // The domain is empty: the page does not narrow the groups itself, it only caps their number.
    const reply = await odoo.searchRead4List<OwnGroup>(
      'generic.group',
      [],
      genericGroupEDITModel,
      {},
      '',
      0,
      maxListItems,
    );
    return reply.records;
  }
}
