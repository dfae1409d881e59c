import { inject, Injectable } from '@angular/core';
import { pictureAddress } from '@core/links/picture-address';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { defaultValues } from '../erp/default-values';
import { SocialPictures } from '../social-pictures';
import type { Membership } from './current-group.service';
import { DirectoryProvider, type SocialListParams, type SocialListReply } from './directory.provider';
import { firstOf, type Nested } from './records';
import { productDefaultGetModel } from './services.models';

/** A user's places in groups; the role is alone in its list. */
export interface UserMemberships<Role = { id: number; is_admin: boolean }> {
  id: number;
  member_of_ids: Nested<{ id: number; generic_group_id: Pair; role_id: Nested<Role> }>;
}

/** A place in which the user administers a group. */
export interface AdminMembership {
  membership: Membership;
  groupId: number;
}

/** The services that businesses, organizations and groups offer. */
@Injectable({ providedIn: 'root' })
export class ServicesDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly directory = inject(DirectoryProvider);
  private readonly pictures = inject(SocialPictures);
  private readonly settings = inject(LocalConfigProvider);

  getServices<T>(params: SocialListParams): Promise<SocialListReply<T>> {
    return this.directory.read('/app/services', params);
  }

  getServicesImg(serviceId: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('product.template', serviceId, width, height);
  }

  getServicesQr(serviceId: number): string {
    return `${pictureAddress(this.settings, 'product.template', serviceId, { field: 'qr_code' })}/`;
  }

  /** The values with which a new service of a group begins. */
  getDefaultEditProduct(genericGroupId: number): Promise<Record<string, unknown>> {
    const keys = { form_view_ref: 'generic_group.product_form_view', default_generic_group_id: genericGroupId };
    return defaultValues(this.odoo, 'product.template', productDefaultGetModel, keys);
  }

  /** The groups that a user belongs to, and which of them the user administers. */
  getListGenericGroupsAdmin(uid: number): Promise<UserMemberships[]> {
    const fields = [{ member_of_ids: ['generic_group_id', { role_id: ['is_admin'] }] }];
    return this.odoo.call('res.users', 'read_jsonify', [[uid], fields], {});
  }

  /** Where a user may offer a service. */
  async getAdminMemberships(uid: number): Promise<AdminMembership[]> {
    const [user] = await this.getListGenericGroupsAdmin(uid);
    return (user?.member_of_ids || []).flatMap(({ id, generic_group_id: group, role_id }): AdminMembership[] =>
      group && firstOf(role_id)?.is_admin ? [{ membership: [id, group[1]], groupId: group[0] }] : [],
    );
  }
}
