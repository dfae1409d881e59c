/*
 * Drives the app's sliding menu: its entries, the signed-in user, the unread counts and the group
 * for which the user acts. Whether it is open lives in the shared SideMenuControl; an effect
 * carries that state to the kit's menu, and menuOpen carries it back when the kit opens by itself.
 * Opening reloads the user and groups once the user state is ready, and otherwise falls back to
 * the device's record. The entries are computed from the user and the chosen tab, so they follow
 * by themselves.
 */
import { Component, computed, effect, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import type { Users } from '@core/database/users';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { UnreadCounts } from '@core/messages/unread-counts';
import { asRoot } from '@core/navigation/directions';
import { withoutScope } from '@core/navigation/scope';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { OdooProvider } from '@core/server/odoo.provider';
import { SignOutService } from '@core/session/sign-out.service';
import { UsersService } from '@core/session/users.service';
import { CurrentGroupService, type Membership } from '@data/directory/current-group.service';
import { IonMenu } from '@ionic/angular/ion-menu';
import { WithCountPipe } from '@ui/basics/filters/with-count.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { userPicture } from '@ui/basics/picture/user-picture';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { SelectSheet } from '@ui/forms/select/select-sheet';
import { filter, map, startWith } from 'rxjs';
import { GENERAL_ENTRIES, managementEntries, type SideMenuEntry } from './side-menu-entries';

/** The app's main menu, which slides over the screen. */
@Component({
  selector: 'app-side-menu',
  imports: [IconComponent, IonMenu, TabPanelDirective, TabRowComponent, TranslatePipe, WithCountPipe],
  templateUrl: './side-menu.component.html',
  styleUrl: './side-menu.component.css',
})
export class SideMenuComponent {
  private readonly router = inject(Router);
  private readonly users = inject(UsersService);
  private readonly odoo = inject(OdooProvider);
  private readonly groups = inject(CurrentGroupService);
  private readonly unread = inject(UnreadCounts);
  private readonly signOut = inject(SignOutService);
  private readonly loading = inject(LoadingService);
  private readonly select = inject(SelectSheet);
  private readonly translate = inject(TranslateService);
  protected readonly control = inject(SideMenuControl);

  private readonly menu = viewChild.required(IonMenu);

  protected readonly parts = [
    ['general', 'MENU_SEGMENT_BTN_GENERAL'],
    ['Admin', 'MENU_SEGMENT_BTN_MANAGEMENT'],
  ] as const;
  protected readonly tabs = signal<'general' | 'Admin'>('general');
  protected readonly user = signal<Users | undefined>(undefined);
  /**
   * A writable copy of the service's group: it can show a refused choice without changing the
   * service, and takes the service's value again when that changes.
   */
  protected readonly current_generic_group = linkedSignal(this.groups.current_generic_group);
  /**
   * Holds the entry objects themselves, not their titles, and is searched by identity.
   */
  private readonly unfolded = signal<readonly SideMenuEntry[]>([]);

  /**
   * Before a user is known, the picture is made from an empty record.
   */
  protected readonly picture = computed(() => userPicture(this.user() ?? {}));
  protected readonly notificationCount = computed(() => this.unread.counts().notification);
  protected readonly chatCount = computed(() => this.unread.counts().chats);
  /**
   * Without a user there are no entries on either tab, so nothing appears before the groups can be
   * checked.
   */
  protected readonly entries = computed(() => {
    const user = this.user();
    if (!user) return [];
    return this.tabs() === 'general'
      ? GENERAL_ENTRIES
      : managementEntries((group) => this.users.belongsGroup(user, group));
  });

  /** Where the user is: as the address was asked for, and where it led. */
  private readonly addresses = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((end) => [end.url, end.urlAfterRedirects]),
      startWith([this.router.url]),
      map((addresses) => addresses.map(withoutScope)),
    ),
    { requireSync: true },
  );

  /**
   * Read after an await in showKnownUser, to learn whether the state became ready in the meantime.
   */
  private ready = false;

  constructor() {
    // Runs at the start as well, when the control usually says closed; close then checks the kit's
    // menu before touching it.
    effect(() => void (this.control.isOpen() ? this.menu().open() : this.close()));
    this.users
      .getUserState()
      .pipe(takeUntilDestroyed())
      .subscribe((ready) => {
        this.ready = ready;
        // On a state that isn't ready, the user shown so far stays until the next ready one.
        if (!ready) return;
        // Cleared before the new reading, so that the entries and name of a previous user don't
        // stay while the next one loads.
        this.user.set(undefined);
        this.refresh();
      });
  }

  /** Runs each time the menu starts to open. */
  protected menuOpen(): void {
    // Needed when the kit opens the menu without the control. If the control is already true,
    // setting it again triggers nothing.
    this.control.isOpen.set(true);
    if (this.ready) this.refresh();
    else void this.showKnownUser();
  }

  /** While it slides in, the menu doesn't hear that a quick tap has closed it. */
  protected afterOpening(): void {
    if (!this.control.isOpen()) void this.menu().close();
  }

  protected isUnfolded(entry: SideMenuEntry): boolean {
    return this.unfolded().includes(entry);
  }

  protected selectMenuItem(entry: SideMenuEntry): boolean {
    // Compares with the address asked for and the one it led to, both without their scope, so an
    // entry matches even when its address redirects.
    return !!entry.url && this.addresses().includes(entry.url);
  }

  protected onclick_MenuMulti(entry: SideMenuEntry): void {
    // Several entries can be unfolded at once. A new array is made each time, since changing the
    // old one in place would not notify the signal.
    this.unfolded.update((open) => (open.includes(entry) ? open.filter((other) => other !== entry) : [...open, entry]));
  }

  protected openEntry({ url }: SideMenuEntry): void {
    // An entry without an address merely closes the menu.
    if (url) void this.router.navigateByUrl(url, asRoot);
    this.control.close();
  }

  protected onClick_notification(): void {
    void this.router.navigateByUrl('/app/notifications');
    this.control.close();
  }

  protected onClick_chat(): void {
    void this.router.navigateByUrl('/app/chat');
    this.control.close();
  }

  protected onClick_Config(): void {
    this.control.close();
    void this.router.navigateByUrl('/app/config');
  }

  protected onClick_Exit(): void {
    void this.signOut.signOut();
  }

  /** Lets the user choose the group for which they act. */
  protected async onClick_EditUser(): Promise<void> {
    // Leaving the choice without a group changes nothing.
    const group = await this.select.open<Membership>({
      title: this.translate.instant('GENERIC_GROUP_CURRENT'),
      items: this.groups.allowed_generic_group,
      chosen: this.current_generic_group(),
      confirmLabel: this.translate.instant('COMUN_CHANGE'),
      searchDelay: 1000,
    });
    if (group) this.onClick_SaveUser(group);
  }

  /** A refused choice stays shown until the next refresh brings the server's. */
  private onClick_SaveUser(group: Membership): void {
    // The switch isn't waited for: the menu closes at once, and a refusal is told afterwards.
    this.groups.switchTo(group).catch((refusal) => {
      this.current_generic_group.set(group);
      this.loading.showError(refusal);
    });
    this.control.close();
  }

  private async close(): Promise<void> {
    // The kit takes the focus from the screen, even if the menu is closed.
    if (await this.menu().isOpen()) await this.menu().close();
  }

  private refresh(): void {
    // Starts over from the address, so what the user unfolded by hand folds again unless it
    // contains the current screen. At '/app/groups/groups', for instance, the catalogue is
    // unfolded. The management entries are taken regardless of groups because the user may not be
    // loaded yet.
    this.unfolded.set([...GENERAL_ENTRIES, ...managementEntries(() => true)].filter((entry) => this.isMenuOpen(entry)));
    void this.loadUser();
    this.loadUserGenericGroupsInfo();
  }

  /** Whether the screen shown is one of a group's entries. */
  private isMenuOpen({ pages = [] }: SideMenuEntry): boolean {
    // An entry without pages gives false, since some on an empty list does.
    return pages.some((page) => this.selectMenuItem(page));
  }

  /** The menu works without the server too, by the record that the device holds. */
  private async showKnownUser(): Promise<void> {
    const known = await this.users.loadLocalUserInfo();
    // If the state became ready during the reading, refresh has taken over and the older record
    // must not replace its user.
    if (known && !this.ready) this.user.set(known);
  }

  private async loadUser(): Promise<void> {
    // Taken before the await, so that the check below concerns the session in which the reading
    // began and not a later one.
    const { session } = this.odoo;
    const user = await this.users.getUser().catch(() => undefined);
    // A failed reading leaves the shown user alone, and one whose session has ended since is
    // dropped, so it can't bring back a user who has left.
    if (!user || session.aborted) return;
    this.user.set(user);
    // The counts are asked for only after the user is known to belong to a live session.
    void this.unread.refresh();
  }

  private loadUserGenericGroupsInfo(): void {
    // A failure is logged and not shown, because this runs unasked each time the menu opens.
    this.groups.refresh().catch((failure) => console.error(failure));
  }
}
