import type { TileLink } from '@ui/basics/tile-menu/tile';

/** The buttons that lead from a list or a carousel to the form of its kind. */
export const PUBLISH = {
  service: { label: 'SERVICES_ADD_HOME', icon: 'products-custom', address: '/app/services/service-add' },
  event: { label: 'EVENT_ADD', icon: 'events-custom', address: '/app/events/event-add' },
  business: { label: 'BUSINESS_ADD', icon: 'groups-custom', address: '/app/business/business-add' },
  group: { label: 'GROUPS_ADD', icon: 'groups-custom', address: '/app/groups/group-add' },
  organization: {
    label: 'ORGANIZATIONS_ADD',
    icon: 'organizations-custom',
    address: '/app/organizations/organization-add',
  },
} satisfies Record<string, TileLink>;
