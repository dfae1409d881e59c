/*
 * Binds the member form to one group: the form supplies the user and the role, and this component
 * adds the group's id and calls the data service.
 */
import { Component, inject, input } from '@angular/core';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { AddMemberFormComponent, type MemberSubmission } from './add-member-form.component';

/** Adds a member to the group whose profile is shown. */
@Component({
  selector: 'app-genericgroup-wizard-frontend',
  imports: [AddMemberFormComponent],
  template: '<add-member-form [group]="data().id" [submission]="submission" />',
})
export class GenericgroupWizardFrontendPage {
  private readonly groups = inject(GenericGroupDataService);

  readonly data = input.required<{ id: number }>();

  /**
   * An arrow function keeps `this` when the form calls it, and the group's id is read at that
   * moment.
   */
  protected readonly submission: MemberSubmission = (userId, roleId) =>
    this.groups.addMember(this.data().id, userId, roleId);
}
