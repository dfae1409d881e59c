/*
 * Wraps the form for adding a member and gives it the function that submits one. At the start it
 * asks the server for the wizard's default values, and a submission combines them with the chosen
 * user and role. The form doesn't wait for the defaults, as they are looked up only at the moment
 * of submitting.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import type { GroupType } from '@data/directory/generic-group.models';
import { activeRecord, callButton } from '@data/erp/button-call';
import { withoutName } from '@data/erp/relation-commands';
import { names } from '@data/names';
import { AddMemberFormComponent, type MemberSubmission } from '@ui/social/add-member/add-member-form.component';

const WIZARD = 'generic.group.add.member.wizard';
const FIELDS = names('user_id position_id role_id generic_group_id group_type');

/** What the wizard needs of the group in the form. */
export interface WizardGroup {
  id: number;
  group_type?: GroupType;
}

/**
 * The part of the server's default values that a submission uses; either may be missing.
 */
interface Defaults {
  generic_group_id?: number;
  group_type?: GroupType;
}

/** Adds a member to the group that is being edited, at once and through the server's wizard. */
@Component({
  selector: 'app-genericgroup-wizard',
  imports: [AddMemberFormComponent],
  template: '<add-member-form [group]="dataParams().id" [submission]="submission" />',
})
export class GenericgroupWizardPage implements OnInit {
  private readonly odoo = inject(OdooProvider);
  private readonly loading = inject(LoadingService);

  readonly dataParams = input.required<WizardGroup>();

  /** Until they come, and if they don't, the group's own values serve. */
  private defaults: Defaults = {};

  ngOnInit(): void {
    this.getDefaultData().catch((failure) => this.loading.showError(failure));
  }

  /**
   * An arrow function, so that it keeps its this when the form calls it. The group's id and type
   * come from the defaults first and from the input second; a type found in neither is sent as
   * null.
   */
  protected readonly submission: MemberSubmission = async (user_id, role_id) => {
    const group = this.dataParams();
    const values = {
      generic_group_id: withoutName(this.defaults.generic_group_id || group.id),
      group_type: this.defaults.group_type || group.group_type || null,
      position_id: false,
      user_id,
      role_id,
    };
    // The button acts on a stored wizard record, so the record has to be created before the action
    // can be called with its id. What is returned is the id of that wizard record, not of the new
    // member.
    const id = await saved(this.odoo.call<number>(WIZARD, 'create', [values]));
    await callButton(this.odoo, WIZARD, 'action_add_member', id);
    return id;
  };

  private async getDefaultData(): Promise<void> {
    const { id, group_type } = this.dataParams();
    // Keys that begin with "default_" are how Odoo takes default values from a context. A group
    // without a type is asked for as 'company' here, so that may come back as the default and win
    // over the null in the submission.
    const context = {
      ...activeRecord('generic.group', id),
      default_active_id: id,
      default_group_type: group_type || 'company',
      params: { action: 306 },
      search_disable_custom_filters: true,
      tz: false,
    };
    this.defaults = await this.odoo.call<Defaults>(WIZARD, 'default_get', [FIELDS], { context });
  }
}
