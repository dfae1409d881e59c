import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject, type Observable } from 'rxjs';
import {
  CONFIG_CHANGE_WEBSITE_LANG,
  CONFIG_CLEAN_DATA,
  CONFIG_MINIMUM_ALLOWED_VERSION,
  CONFIG_PAGE_LOGIN,
  CONFIG_USER_GROUPS_SUPPORT,
  CONFIG_USER_GROUPS_SUPPORT_MODERN,
  CONFIG_USER_GRUPS,
} from '../../../config';
import { DatabaseTool } from '../database/database-tool';
import { type HeldGroups, Users } from '../database/users';
import { LoadingService } from '../dialogs/loading.service';
import { TranslateService } from '../i18n/translate';
import { UtilsService } from '../links/utils.service';
import { type ChatInfo, ChatOverview } from '../messages/chat-overview';
import { asRoot, isShowing } from '../navigation/directions';
import { Entrance } from '../navigation/entrance';
import { AppBadge } from '../phone/badge';
import { PushFacility } from '../phone/push';
import { isWrongLogin, OdooError } from '../server/failures';
import type { SignInReply } from '../server/odoo-rpc.service';
import { OdooProvider } from '../server/odoo.provider';
import { SharedRun } from '../server/shared-run';
import type { IdNamePair, Pair } from '../server/types';
import { deviceStore } from '../settings/device-store';
import { STORAGE_KEY_LEAVING, storageKeyNumberAutoUserServerGetInfo } from '../settings/keys';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { OdooTool } from '../tools/odoo-tool';
import { Retries } from '../tools/retries';
import { Lang } from './lang';

/** How often the cached user record serves before the server is asked again. */
const REUSES = 5;
/** How long a sign-in waits at most for the end of the stay before. */
const FORMER_STAY_LIMIT_MS = 5000;

/** The signed-in user's session on the device: signing in, the cached user record, security groups. */
@Injectable({ providedIn: 'root' })
export class UsersService {
  private readonly odoo = inject(OdooProvider);
  private readonly settings = inject(LocalConfigProvider);
  private readonly router = inject(Router);
  private readonly entrance = inject(Entrance);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly links = inject(UtilsService);
  private readonly chats = inject(ChatOverview);
  private readonly badge = inject(AppBadge);
  private readonly push = inject(PushFacility);
  private readonly lang = inject(Lang);

  private readonly userStatus = new BehaviorSubject(false);
  private readonly welcoming = new SharedRun<void>();
  private readonly refreshing = new SharedRun<Users>();
  private readonly retries = new Retries(() => this.signInStored(true));
  private readonly failure = signal<unknown>(undefined);

  /** Why the sign-in in the background has failed, until one goes through. The user stays signed in on the device. */
  readonly signInFailure = this.failure.asReadonly();

  constructor() {
    this.odoo.accountRefused.subscribe(() => this.endStay());
    // A call has made good what the sign-in at start had failed to do.
    this.odoo.renewed.subscribe((reply) => {
      if (!this.userStatus.value) void this.welcome(reply, true);
    });
  }

  /** True after each successful sign-in, false after a failed one; signing out says nothing. */
  getUserState(): Observable<boolean> {
    return this.userStatus.asObservable();
  }

  /** Signs in and announces it; the caller stores the password. */
  async login(server: string, user: string, password: string, version?: string, isRetry = false): Promise<SignInReply> {
    if (!isRetry) this.forgetFailure();
    const isStored = this.isLogin();
    this.odoo.setOdooServer(server);
    const signingIn = this.odoo.login(user, password, version, isRetry);
    const { session } = this.odoo;
    try {
      const reply = await signingIn;
      await this.welcome(reply, isStored);
      return reply;
    } catch (failure) {
      if (!session.aborted) this.userStatus.next(false);
      throw failure;
    }
  }

  /** A sign-in without a screen. Only a refused account ends the stay; what the line has failed is tried again. */
  async loginPassive(
    server: string,
    user: string,
    password: string,
    version?: string,
    isRetry = false,
  ): Promise<SignInReply | undefined> {
    const signingIn = this.login(server, user, password, version, isRetry);
    const { session } = this.odoo;
    try {
      return await signingIn;
    } catch (failure) {
      if (!session.aborted) this.takeFailure(failure);
      return undefined;
    }
  }

  /** Signs in again at start with what is stored, or ends what a sign-out without a line has left. */
  initializeUser(): void {
    if (this.isLogin()) this.signInStored();
    else this.endFormerStay();
  }

  /** Makes good a sign-out without a line. */
  endFormerStay(): void {
    void this.push.unregister();
    // Where nothing was left, another tab may be about to sign in.
    if (!this.settings.getFlag(STORAGE_KEY_LEAVING)) return;
    void this.odoo.destroySession(AbortSignal.timeout(FORMER_STAY_LIMIT_MS));
  }

  /** The user's own retry after `signInFailure`, which is gone while it runs. */
  retrySignIn(): void {
    if (!this.failure()) return;
    this.failure.set(undefined);
    this.retries.now();
  }

  isLogin(): boolean {
    return this.settings.isLogin();
  }

  /** @public Ends the session alone; `SignOutService` ends the stay. */
  logout(odoo: OdooProvider): void {
    odoo.logout();
    this.userStatus.next(false);
  }

  /**
   * The cached record of the signed-in user, asked anew after some reuses; rejects with null when there is none.
   * Who needs a refresh while one runs gets that one.
   */
  async getUser(force = false): Promise<Users> {
    const { session } = this.odoo;
    const reuses = Number.parseInt(deviceStore.get(storageKeyNumberAutoUserServerGetInfo) || '0', 10);
    const user = await this.loadLocalUserInfo();
    if (!force && user?.display_name && reuses < REUSES) {
      deviceStore.set(storageKeyNumberAutoUserServerGetInfo, String(reuses + 1));
      return user;
    }
    // Somebody else has signed in meanwhile: this record is not theirs.
    if (session.aborted) throw null;
    return this.refreshing.join(session, async () => {
      const refreshed = await this.getUserInfo(user);
      deviceStore.set(storageKeyNumberAutoUserServerGetInfo, '0');
      return refreshed;
    });
  }

  loadLocalUserInfo(): Promise<Users | null> {
    return Users.getByUsername(this.settings.getUser());
  }

  /** Refreshes the record from the server and stores it; what can't be read stays as it was. */
  async getUserInfo(user: Users | null): Promise<Users> {
    if (!user?.uid) throw null;
    const { session } = this.odoo;
    const parts = [this.readName(user), this.readUnread(user), this.readGroups(user), this.readCompanies(user)];
    const outcomes = await Promise.allSettled(parts);
    for (const part of outcomes) if (part.status === 'rejected') console.error(part.reason);
    // Where nothing came, the account may have been refused, and its record be gone.
    if (!session.aborted && outcomes.some(({ status }) => status === 'fulfilled')) void user.save();
    return user;
  }

  getUserChatInfo(): Promise<ChatInfo> {
    return this.chats.read();
  }

  /** One request for all groups; nothing when it fails. */
  async hasGroups(model: string, method: string, groups: readonly string[]): Promise<HeldGroups | undefined> {
    const held = this.odoo.callPlain<HeldGroups | false>(model, method, [groups]);
    return (await held.catch(() => undefined)) || undefined;
  }

  /** One request for each group; the held ones in the order in which the answers arrive. */
  async hasGroup(model: string, method: string, groups: readonly string[]): Promise<string[]> {
    const held: string[] = [];
    const ask = async (group: string) => {
      if (await this.odoo.callPlain(model, method, [group])) held.push(group);
    };
    await Promise.allSettled(groups.map(ask));
    return held;
  }

  belongsGroup(user: Pick<Users, 'grups'> | null | undefined, group: string): boolean {
    const held = user?.grups;
    if (!held) return false;
    return Array.isArray(held) ? held.includes(group) : !!held[group];
  }

  /** Whether the signed-in user is in a security group; one whose record can't be read isn't. */
  async holds(group: string): Promise<boolean> {
    return this.belongsGroup(await this.getUser().catch(() => null), group);
  }

  /** @public As the server client's, but what is stored on the device stays. */
  setCompany(uid: number, companyId: number): Promise<0 | 1> {
    return this.odoo.setCompany(uid, companyId, false);
  }

  register(login: string, name: string): Promise<unknown> {
    return this.odoo.sendRequest('/web/app/signup', { login, name });
  }

  /** @public For a sign-up that asks for the password at once. */
  registerPassword(login: string, name: string, password: string): Promise<unknown> {
    const account = { login, name, password, confirm_password: password, accepted_legal_terms: 'on' };
    return this.odoo.sendRequest('/web/app/signup', account);
  }

  getResetPass(login: string): Promise<unknown> {
    return this.odoo.sendRequest('/web/app/reset_password', { login });
  }

  getTokenInfo(token: string): Promise<{ login?: string; name?: string; error?: string }> {
    return this.odoo.sendRequest('/web/app/token_user', { token });
  }

  resetPass(password: string, confirm_password: string, token: string): Promise<unknown> {
    const reset = { password, confirm_password, token, accepted_legal_terms: true };
    return this.odoo.sendRequest('/web/app/reset_password', reset);
  }

  /** @public Tells that the app is too old, with a button to each store. */
  async showDialogWronVersion(iosUrl: string, androidUrl: string): Promise<void> {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const alert = await new AlertController().create({
      header: this.translate.instant('COMUN_UPDATE'),
      message: this.translate.instant('COMUN_UPDATE_TEXT'),
      buttons: [
        { text: 'iOS', handler: () => this.links.openLink_Web(iosUrl) },
        { text: 'ANDROID', handler: () => this.links.openLink_Web(androidUrl) },
      ],
    });
    await alert.present();
  }

  /** Nothing is tried once the user has signed out. */
  private signInStored(isRetry = false): void {
    const { settings } = this;
    const password = settings.getPass();
    if (!password) return;
    void this.loginPassive(settings.getServer(), settings.getUser(), password, CONFIG_MINIMUM_ALLOWED_VERSION, isRetry);
  }

  private takeFailure(failure: unknown): void {
    if (isWrongLogin(failure)) return this.endStay();
    this.failure.set(failure);
    if (!(failure instanceof OdooError)) this.retries.plan();
  }

  private forgetFailure(): void {
    this.failure.set(undefined);
    this.retries.cancel();
  }

  /** Once for each sign-in, of which all hear who have waited for it. */
  private welcome(reply: SignInReply, isStored: boolean): Promise<void> {
    const { session } = this.odoo;
    return this.welcoming.join(session, async () => {
      await this.keep(reply);
      const hasLeft = isStored && !this.isLogin();
      if (session.aborted || hasLeft) return;
      this.forgetFailure();
      this.userStatus.next(true);
    });
  }

  /** Whoever isn't let in any more is asked for the account again. Several calls may find that out together. */
  private endStay(): void {
    if (!this.isLogin()) return;
    this.entrance.interrupt();
    void this.settings.setPass('');
    if (CONFIG_CLEAN_DATA) void DatabaseTool.cleanData();
    void this.push.unregister();
    void this.badge.set(0);
    if (isShowing(this.router, '/reset-password')) return;
    void this.router.navigateByUrl(CONFIG_PAGE_LOGIN, asRoot);
    this.loading.showText(this.translate.instant('LOGIN_MSG_REFUSED'));
  }

  /** The record must be stored before anyone hears of the sign-in, since all of them ask for it. */
  private async keep(reply: SignInReply): Promise<void> {
    if (reply.username) this.settings.setUser(reply.username);
    const saving = new Users(reply.uid, reply.username ?? '', reply.company_id, reply.partner_id).save();
    if (CONFIG_CHANGE_WEBSITE_LANG) this.lang.setLoginLang(reply);
    await saving;
  }

  private async readName(user: Users): Promise<void> {
    const fields = ['display_name', 'image', 'company_id'];
    const [record] = await this.odoo.call<UserRecord[]>('res.users', 'read', [[user.uid], fields]);
    if (!record) return;
    user.display_name = record.display_name;
    user.image = record.image || undefined;
    if (record.company_id) user.company_id = record.company_id[0];
  }

  private async readUnread(user: Users): Promise<void> {
    const info = await this.getUserChatInfo();
    user.userMail = info.needaction_inbox_counter;
    user.userChat = OdooTool.countUnreadChat(info.channel_slots);
  }

  private async readGroups(user: Users): Promise<void> {
    if (!CONFIG_USER_GROUPS_SUPPORT) return;
    const groups = CONFIG_USER_GROUPS_SUPPORT_MODERN
      ? await this.hasGroups('res.users', 'has_groups', CONFIG_USER_GRUPS)
      : await this.hasGroup('res.users', 'has_group', CONFIG_USER_GRUPS);
    if (groups) user.grups = groups;
  }

  private async readCompanies(user: Users): Promise<void> {
    const kwargs = { context: { user_preference: true } };
    user.companys = await this.odoo.call<IdNamePair[]>('res.company', 'name_search', [], kwargs);
  }
}

interface UserRecord {
  display_name: string;
  image: string | false;
  company_id: Pair;
}
