import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { Newest } from '@core/tools/newest';
import { SocialPictures } from '../social-pictures';
import { dinamicGenericGroupsModel, type GroupType } from './generic-group.models';
import { PROFILES } from './profile-addresses';
import type { Named } from './records';

const SCREENS: Partial<Record<GroupType, string>> = {
  company: PROFILES.business,
  club: PROFILES.organization,
  group: PROFILES.group,
};

/** Groups of any type, for screens that don't know which one they meet. */
@Injectable({ providedIn: 'root' })
export class GenericGroupDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly loading = inject(LoadingService);
  private readonly pictures = inject(SocialPictures);

  private readonly openings = new Newest();

  /** Opens the profile that fits the group's type, or the group's own screen while the server revises it. */
  async onDinamicGenericGroup(id: number, backURL?: string): Promise<void> {
    const isNewest = this.openings.start();
    const isStillHere = this.navigator.here();
    const reading = this.odoo.call<GroupState[]>('generic.group', 'read', [[id], dinamicGenericGroupsModel]);
    try {
      const groups = await this.loading.during(reading);
      if (!isNewest() || !isStillHere()) return;
      const group = groups[0];
      const screen = group && SCREENS[group.group_type];
      if (group?.pending_revision) this.onSelectedGenericGroup(id, backURL);
      else if (screen) void this.router.navigateByUrl(screen + id);
    } catch (error) {
      if (isNewest()) this.loading.showError(error);
    }
  }

  /** Opens a group's own screen, whose back button leads to the given address. */
  onSelectedGenericGroup(id: number | string, backURL: string | null = null, extras?: { replaceUrl: true }): void {
    const address = `/app/genericgroups/genericgroup-view/${Number.parseInt(String(id), 10)}`;
    void this.router.navigateByUrl(address, { ...extras, state: { backURL } });
  }

  /** Puts the records of a group's specializations in place of their ids; null when there is no group. */
  async getGenericGroupIds<T extends { specialization_ids: number[] | Named[] }>(
    group: T | null | undefined,
  ): Promise<T | null> {
    if (!group) return null;
    const args = [group.specialization_ids, ['display_name']];
    group.specialization_ids = await this.odoo.call<Named[]>('gravon.specialization', 'read', args, {}, true);
    return group;
  }

  /** Whether the signed-in user administers a group, or belongs to it. */
  async userIs(what: 'is_admin' | 'is_member', groupId: number): Promise<boolean> {
    const path = `/app/user/${this.odoo.getContext().uid}/${what}/${groupId}`;
    const reply = await this.odoo.sendRequestNormal<Record<string, unknown>>(path, new URLSearchParams());
    return !!(reply['status'] && reply[what]);
  }

  /** A refusal rejects; any answer means that the user is a member now. */
  addMember(groupId: number, userId: number, roleId: number): Promise<unknown> {
    const params = { ggi: groupId, members: String(userId), rol: String(roleId) };
    return this.odoo.sendRequest('/website_request/members/add', params);
  }

  getOfficesImg(officeId: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('generic.group.office', officeId, width, height);
  }
}

interface GroupState {
  pending_revision: boolean;
  group_type: GroupType;
}
