/*
 * Gives businesses, groups and organizations each a page for founding one, all on the same
 * template and the same inherited form. The pages differ in their kind alone: the titles, the call
 * that creates the record and the list to go back to. NewGroupPage supplies the form, calls
 * kind.create on saving and passes kind.list on when leaving.
 */
import { Component, inject } from '@angular/core';
import { BusinessDataService } from '@data/directory/business-data.service';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { type GroupKind, NewGroupPage } from './new-group.page';

/**
 * Shared because the three pages use one template; a component newly used there has to be added
 * here.
 */
const PIECES = [EditFieldsComponent, RecordEditComponent, SectionHeadingComponent];

/** Publishes a business. */
@Component({
  selector: 'app-business-edit',
  imports: PIECES,
  templateUrl: './new-group.page.html',
  styleUrl: '../../../../theme/velquin/page-edit.css',
})
export class BusinessEditPage extends NewGroupPage {
  private readonly directory = inject(BusinessDataService);

  /**
   * Set only after the base class has built its table. The base class may therefore read kind
   * inside functions that run later, such as save, but not while its own fields are set up.
   */
  protected readonly kind: GroupKind = {
    addTitle: 'BUSINESS_NEW_TITLE',
    editTitle: 'BUSINESS_EDIT_TITLE',
    heading: 'BUSINESS_NEW_LABEL_TOP',
    create: (form) => this.directory.createBusiness(form),
    list: '/app/business',
  };
}

/** Publishes a group. */
@Component({
  selector: 'app-group-edit',
  imports: PIECES,
  templateUrl: './new-group.page.html',
  styleUrl: '../../../../theme/velquin/page-edit.css',
})
export class GroupEditPage extends NewGroupPage {
  private readonly directory = inject(GroupsDataService);

  protected readonly kind: GroupKind = {
    addTitle: 'GROUPS_NEW_TITLE',
    editTitle: 'GROUPS_EDIT_TITLE',
    heading: 'GROUPS_NEW_LABEL_TOP',
    create: (form) => this.directory.createGroups(form),
    list: '/app/groups',
  };
}

/** Publishes an organization. */
@Component({
  selector: 'app-organization-edit',
  imports: PIECES,
  templateUrl: './new-group.page.html',
  styleUrl: '../../../../theme/velquin/page-edit.css',
})
export class OrganizationEditPage extends NewGroupPage {
  private readonly directory = inject(OrganizationsDataService);

  protected readonly kind: GroupKind = {
    addTitle: 'ORGANIZATIONS_NEW_TITLE',
    editTitle: 'ORGANIZATIONS_EDIT_TITLE',
    heading: 'ORGANIZATIONS_NEW_LABEL_TOP',
    // The reply has to carry status and generic_group_id, from which save tells success and the
    // new id.
    create: (form) => this.directory.createOrganizations(form),
    list: '/app/organizations',
  };
}
