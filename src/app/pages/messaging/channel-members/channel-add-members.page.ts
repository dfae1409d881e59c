/*
 * Loads a channel's members into a sheet and lets the user remove them or invite others. Opening
 * it starts two independent reads, the partners offered for invitation and the members. Removing
 * and inviting both pass through `change`, which shares one `OneAtATime` and shows their errors. A
 * removal keeps the sheet open and updates the list; an invitation closes it with a result that
 * tells the opener to read again.
 */
import { Component, ElementRef, inject, input, type OnInit, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { LoadingService } from '@core/dialogs/loading.service';
import { Spoken } from '@core/dialogs/spoken';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { Loadable } from '@core/tools/loadable';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { MessagingDataService } from '@data/messaging/messaging-data.service';
import type { Channel, Member } from '@data/messaging/messaging.models';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { SelectComponent } from '@ui/forms/select/select.component';
import { SlidingRowComponent } from '../sliding-row.component';

/** The members of a channel, to remove and to invite. After an invitation it closes with `{ refresh: true }`. */
@Component({
  selector: 'app-channel-add-members',
  imports: [FormsModule, ReadFailureComponent, SelectComponent, SheetComponent, SlidingRowComponent, TranslatePipe],
  templateUrl: './channel-add-members.page.html',
  styles: `
    app-select {
      display: block;
      margin: var(--vq-space-2) var(--vq-space-4) var(--vq-space-4);
    }
    h3 {
      display: flex;
      align-items: center;
      gap: var(--vq-space-2);
      padding: 0 var(--vq-space-4);
      color: var(--ion-toolbar-color);
      font: var(--vq-label);
      font-weight: 700;
    }
    .spinner {
      width: 16px;
      height: 16px;
    }
    /* A short name would slide out of sight just when its owner is to be removed. */
    .option span {
      position: sticky;
      left: var(--vq-space-4);
      overflow-wrap: anywhere;
    }
  `,
})
export class ChannelAddMembersPage implements OnInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly server = inject(MessagingDataService);
  private readonly loading = inject(LoadingService);
  private readonly spoken = inject(Spoken);
  private readonly translate = injectTranslate();

  readonly data = input.required<Channel>();

  protected readonly listUsers = signal<readonly Member[]>([]);
  protected readonly selectUsers = signal<readonly Member[]>([]);
  protected readonly members = new Loadable<readonly Member[]>();
  protected readonly changing = new OneAtATime();

  ngOnInit(): void {
    // A failure here is only logged: the selection then has nothing to offer, while the members
    // still load and can be removed.
    this.server.partners().then((partners) => this.listUsers.set(partners), console.error);
    void this.loadListUser();
  }

  protected loadListUser(): Promise<void> {
    return this.loading.during(this.members.renew(() => this.readMembers()));
  }

  protected onClick_delete({ id, name }: Member): void {
    // The steps run in order, so the list and the spoken notice change only after the server has
    // accepted the removal. A rejection skips the rest and is shown by `change`.
    this.change(async () => {
      await this.server.removeMember(this.data().id, id);
      // The row goes at once, before the list is read again. While no members are loaded the value
      // stays undefined.
      this.members.value.update((members) => members?.filter((member) => member.id !== id));
      this.spoken.say(this.translate('COMUN_REMOVED'), name);
      // Who has left a private channel may no longer read its members.
      if (id !== (await this.server.user()).partner_id) void this.loadListUser();
    });
  }

  protected onClick_Create(): void {
    // The sheet closes only after the invitation has succeeded; on failure it stays open with the
    // selection as it was.
    this.change(async () => {
      await this.server.invite(
        this.data().id,
        this.selectUsers().map(({ id }) => id),
      );
      closeSheet(this.host, { refresh: true });
    });
  }

  private change(step: () => Promise<void>): void {
    this.changing.run(step).catch((error) => this.loading.showError(error));
  }

  private async readMembers(): Promise<Member[]> {
    // Members are read in two steps, first their ids and then the records. The error is thrown
    // again after it is shown, since otherwise the code would go on without ids and `members`
    // would not learn of the failure.
    const ids = await this.server.memberIds(this.data().id).catch((error) => {
      this.loading.showError(error);
      throw error;
    });
    // A channel without members needs no second request.
    return ids.length ? this.server.members(ids) : [];
  }
}
