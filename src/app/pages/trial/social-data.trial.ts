/*
 * Runs named steps against the real server when the button is pressed. walk() takes them in the
 * order written, waits for each, and adds its answer as JSON to the told signal, which the
 * template lists. A step whose promise fails is told as such and the next one still runs. The
 * order matters, since later steps build on what earlier ones left: the cart is changed, then paid
 * for, then cleared. Many steps ask for fixed ids, so the server's data must hold those records,
 * and a walk leaves changes behind.
 */
import { Component, inject, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { FieldList } from '@core/server/types';
import { eventViewModel } from '@data/events/events.models';
import { EventsDataService } from '@data/events/events-data.service';
import { CartDataService } from '@data/shop/cart-data.service';
import { OnepageDataService } from '@data/shop/onepage-data.service';
import { BusinessDataService } from '@data/directory/business-data.service';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { oneRecord } from '@data/directory/directory.provider';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { MembersDataService } from '@data/directory/members-data.service';
import { type BusinessProfile, businessListModel, businessModel } from '@data/directory/business.models';
import { communityModel } from '@data/directory/community.models';
import {
  genericGroupEDITModel,
  genericGroupModelBAckEnd,
  type GenericGroup,
} from '@data/directory/generic-group.models';
import { groupsModel, type SocialGroupProfile } from '@data/directory/groups.models';
import { type MemberProfile, membersModel } from '@data/directory/members.models';
import { type NetworkOrder, networkOrderModel } from '@data/requests/network-orders.models';
import { organizationsModel, type OrganizationProfile } from '@data/directory/organizations.models';
import { myProfileEDITModel } from '@data/directory/profile.models';
import { type SaleOrder, saleorderModel } from '@data/requests/sales.models';
import { productEditModel, type ServiceProfile, servicesModel } from '@data/directory/services.models';
import { NetworkOrdersDataService } from '@data/requests/network-orders-data.service';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import { firstOf } from '@data/directory/records';
import { SalesDataService } from '@data/requests/sales-data.service';
import { ServicesDataService } from '@data/directory/services-data.service';
import { WallDataService } from '@data/wall/wall-data.service';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';

/**
 * Goes to sentImage as it stands, without a "data:" prefix.
 */
const PIXEL = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

/** Reads and changes real data through every social service, one step after the other, and tells what each gave. */
@Component({
  selector: 'app-social-data-trial',
  imports: [IonContent, PageHeaderComponent],
  template: `
    <app-page-header title="Social data" start="none" />
    <ion-content>
      <button type="button" class="button wide" id="walk" (click)="walk()">Walk</button>
      <dl>
        @for (told of told(); track told.name) {
          <dt>{{ told.name }}</dt>
          <dd>{{ told.text }}</dd>
        }
      </dl>
    </ion-content>
  `,
  styles: 'dd { margin: 0 0 var(--vq-space-2); overflow-wrap: anywhere; }',
})
export class SocialDataTrialPage {
  /**
   * Used directly where a step needs a plain search, a model call or a raw request rather than one
   * of the data services.
   */
  private readonly odoo = inject(OdooProvider);
  private readonly businesses = inject(BusinessDataService);
  private readonly organizations = inject(OrganizationsDataService);
  private readonly groups = inject(GroupsDataService);
  private readonly members = inject(MembersDataService);
  private readonly services = inject(ServicesDataService);
  private readonly genericGroups = inject(GenericGroupDataService);
  private readonly events = inject(EventsDataService);
  private readonly cart = inject(CartDataService);
  private readonly checkout = inject(OnepageDataService);
  private readonly sales = inject(SalesDataService);
  private readonly requests = inject(NetworkOrdersDataService);
  private readonly wall = inject(WallDataService);

  /**
   * One entry for each finished step. The template tracks entries by name, which holds because the
   * names are the keys of one object and so cannot repeat.
   */
  protected readonly told = signal<{ name: string; text: string }[]>([]);

  /**
   * The keys are also the headings on the page. An object keeps its text keys in the order
   * written, but a key that looks like a whole number would move to the front. The functions run
   * only during a walk, and each returns a small extract, as a whole record would be too much to
   * read.
   */
  private readonly steps: Record<string, () => Promise<unknown>> = {
    business: async () => {
      // Without a record of this id items[0] is undefined, taking it apart throws, and the walk
      // tells the step as failed. The other steps that read by a fixed id work the same way.
      const { items } = await this.businesses.getBusiness<BusinessProfile>(oneRecord(1, businessModel));
      const { display_name, member_ids, event_ids, product_ids, office_ids, specialization_ids } = items[0]!;
      // Follows two links, from the first member to that member's first user. If either is missing
      // the result is undefined, and JSON then leaves the key out.
      const member = firstOf(firstOf(member_ids)?.user_id)?.display_name;
      return { display_name, member, ...counted({ event_ids, product_ids, office_ids, specialization_ids }) };
    },
    organization: async () => {
      const { items } = await this.organizations.getOrganizations<OrganizationProfile>(
        oneRecord(25, organizationsModel),
      );
      const { session_ids, member_ids } = items[0]!;
      // The first session is told whole, the members only by their number.
      return { session: firstOf(session_ids), ...counted({ member_ids }) };
    },
    group: async () => {
      const { items } = await this.groups.getGroups<SocialGroupProfile>(oneRecord(36, groupsModel));
      return { gallery: firstOf(items[0]!.gallery_ids) };
    },
    member: async () => {
      const { items } = await this.members.getMembers<MemberProfile>(oneRecord(2, membersModel));
      return { display_name: items[0]!.display_name, partner_id: items[0]!.partner_id };
    },
    'what a member has': async () => {
      const fields = { items: businessListModel };
      // Kept as literal types, so that each kind fits the parameter of getMembersDatasMore.
      const kinds = ['company', 'club', 'group', 'services'] as const;
      // The map starts four requests at once, and the one for events joins them before any has
      // been waited for.
      const asking = kinds.map((kind) => this.members.getMembersDatasMore(kind, { member: 2, fields }));
      const events = await this.members.getMembersDatasMore('events', { member: 2, fields: { event_ids: ['name'] } });
      // Five numbers: those of company, club, group and services in that order, whichever request
      // ended first, then the events. Events stand apart because their records come under
      // event_ids and not under items.
      return [...(await Promise.all(asking)).map(({ items }) => items!.length), events.event_ids!.length];
    },
    service: async () => {
      const { items } = await this.services.getServices<ServiceProfile>(oneRecord(1, servicesModel));
      const { display_name, generic_group_id } = items[0]!;
      return { display_name, owner: firstOf(generic_group_id)?.display_name };
    },
    'a new service': () => this.services.getDefaultEditProduct(1),
    'own groups': async () => {
      // Asks for the groups in two ways: here for the user id of the current context, below
      // through the events service, which gets no id. Only the first entry of each answer is used.
      const [user] = await this.services.getListGenericGroupsAdmin(this.odoo.getContext().uid!);
      const [manager] = await this.events.getListGenericGroupsAdmin();
      return {
        ...counted({ member_of_ids: user!.member_of_ids }),
        role: firstOf(manager!.member_of_ids)?.role_id,
      };
    },
    'plain reads': async () => {
      // Each entry pairs a model with the field list to try on it.
      const reads: [string, FieldList][] = [
        ['generic.group', genericGroupEDITModel],
        ['res.partner', communityModel],
        ['res.partner', myProfileEDITModel],
        ['product.template', productEditModel],
      ];
      // An empty domain and a limit of 1: any one record will do, as only its keys are looked at.
      const reading = reads.map(([model, fields]) => this.odoo.searchRead(model, [], fields, 1));
      const found = await Promise.all(reading);
      // Tells the fields that were asked for but did not come back. With ['name', 'email'] asked
      // and a record of id and name, the answer is ['email']; an empty list means that all came.
      // Promise.all keeps the order of the requests, so i finds the matching field list.
      return found.map(({ records }, i) => reads[i]![1].filter((field) => !(field in records[0]!)));
    },
    specializations: async () => {
      // The arguments go by position: the list of ids, then the fields. The answer is a list even
      // for one id, hence groups[0] below.
      const groups = await this.odoo.call<GenericGroup[]>('generic.group', 'read', [[1], genericGroupModelBAckEnd]);
      return (await this.genericGroups.getGenericGroupIds(groups[0]))?.specialization_ids;
    },
    event: async () => {
      const { items } = await this.events.getListMyEvents<{ name: string; event_ticket_ids: { id: number }[] }>(
        oneRecord(1, eventViewModel),
      );
      // The event gives only the ids of its tickets, so a second request fetches the tickets
      // themselves, of which the prices are told.
      const tickets = await this.events.getTicketData(items[0]!.event_ticket_ids.map(({ id }) => id));
      return { name: items[0]!.name, tickets: tickets!.map(({ price }) => price) };
    },
    registration: () => {
      // The name contains quotation marks and the phone is empty, so the service has to carry both
      // through. The entries become a Map, the form in which the service takes them.
      const attendee = { '1-name': 'Eva "E" Ruiz', '1-email': 'eva@velquin.example', '1-phone': '', '1-ticket_id': 1 };
      return this.events.eventsRegistration(1, new Map<string, unknown>(Object.entries(attendee)));
    },
    cart: async () => {
      // Read before the change and kept, so that the answer can show the cart before and after it.
      const cart = await this.cart.getCartInfo();
      const line = firstOf(cart.website_sale_order[0]!.website_order_line);
      // Sets the first line to 5. With no line in the cart nothing is sent, and the two carts told
      // are simply two readings.
      if (line) await this.cart.setCartUpdate({ product_id: line.product_id[0]!.id, line_id: line.id, set_qty: 5 });
      return [this.cart.processCartInfo(cart), this.cart.processCartInfo(await this.cart.getCartInfo())];
    },
    // Goes the whole way of a payment: reads the order, adds a note, gets the payment form, sends
    // it, has the payment validated and reads the confirmation. It needs an order to be there
    // already, since no step puts a product in the cart; without one, order.id throws and the step
    // is told as failed.
    checkout: async () => {
      const { website_sale_order, contact, acquirers } = await this.checkout.getOnepagePayment();
      const order = website_sale_order[0]!;
      await this.checkout.setOnepageObservation({ note: 'Tocar el timbre', order_id: order.id });
      const form = await this.checkout.setOnepagePaymentPay(acquirers[0][0]!.id, { tx_type: 'form' });
      // The service answers with a form as HTML text. It is parsed into a document of its own,
      // apart from the page, and only its inputs are used.
      const values = [...new DOMParser().parseFromString(form, 'text/html').querySelectorAll('input')];
      // Does what a browser does on sending a form: an input named "ref" with the value "A 1"
      // becomes ref=A+1.
      const body = new URLSearchParams(values.map(({ name, value }) => [name, value]));
      await this.odoo.sendRequestNormal('/app/payment/transfer/feedback', body);
      await this.odoo.sendRequestGetNormal('/app/shop/payment/validate');
      // Read after the validation, so that isSame can tell whether the confirmed order is the one
      // the step began with.
      const confirmed = (await this.checkout.setOnepagePaymentConfirmation()).order[0]!;
      return {
        buyer: contact[0]!.display_name,
        isSame: confirmed.id === order.id,
        cart_quantity: confirmed.cart_quantity,
      };
    },
    'an empty cart': async () => {
      // Must come after the checkout, which needs the order. The cart is read again to show what
      // the server holds after clearing.
      await this.cart.setCartClear();
      return this.cart.processCartInfo(await this.cart.getCartInfo());
    },
    offer: async () => {
      // Takes one order whose name contains "CAR-", in capitals or not. If none is found the
      // service gets undefined, and the optional chaining below lets the step answer without lines
      // or transaction.
      const { records } = await this.odoo.searchRead<SaleOrder>(
        'sale.order',
        [['name', 'ilike', 'CAR-']],
        saleorderModel,
        1,
      );
      const ids = (await this.sales.getSalesIds(records[0]))?.ids;
      return { ...counted({ lines: ids?.orderLines }), transaction: ids?.transaction?.state, told: !!ids?.acquirer };
    },
    request: async () => {
      // Comparing a list field with false this way finds the records that have at least one entry,
      // here requests with an offer.
      const { records } = await this.odoo.searchRead<NetworkOrder>(
        'network.order',
        [['offer_ids', '!=', false]],
        networkOrderModel,
        1,
      );
      const ids = (await this.requests.getNetworkOrderIds(records[0]))?.ids;
      return counted({ specializations: ids?.specializations, offers: ids?.offers });
    },
    post: async () => {
      // The calls feed one another: the upload's answer leads to the attachment data, which
      // publish takes along with the text.
      const picture = await this.wall.sentImage(PIXEL, 'mobileapp0');
      const attachments = await this.wall.getImagendata([picture]);
      await this.wall.publish('Buenos días', attachments);
      await this.wall.shares(1, 'generic.group');
      return attachments.map(({ name, mimetype }) => [name, mimetype]);
    },
    'what people do with posts': async () => {
      const { news } = await this.odoo.sendRequest<{ news: { id: number }[] }>('/app/wall', {
        page: 1,
        news: 'news',
        wall_id: false,
        extra_domain: [],
      });
      // The first post of the feed is taken as one's own and the last as another's, going by place
      // alone. With a single post in the feed both are the same.
      const [own, other] = [news[0]!.id, news.at(-1)!.id];
      // The new comment's id is needed next, as the answer hangs on that comment as well as on the
      // post.
      const { id } = await this.wall.sentComment(other, '¡Qué bien!');
      const answer = await this.wall.sentSubComment(id, other, 'Sí');
      const votes = await this.wall.setVotes(own, 'like', 'wall.news');
      await this.wall.setComments(other, [], '');
      await this.wall.setToggleFollow(other);
      await this.wall.setHide(other);
      await this.wall.setPrivate(own);
      // Last, because the vote and the private mark above need the post to exist.
      await this.wall.setDelete(own);
      return { body: answer.body, votes };
    },
    'a new business': () =>
      this.businesses.createBusiness({
        entity_name: 'Café & Pan',
        entity_description: 'Tostamos',
        entity_street: '',
        entity_street2: '',
        entity_city: 'Puebla',
        entity_zip: '',
        entity_specializations: [1, 2],
        entity_country: 157,
        entity_state: null,
      }),
  };

  /**
   * Empties the list first, so a second walk does not mix with the first. Waiting inside the loop
   * keeps the steps from overlapping.
   */
  protected async walk(): Promise<void> {
    this.told.set([]);
    for (const [name, step] of Object.entries(this.steps)) {
      // An async step turns anything thrown inside it into a rejected promise, so a missing record
      // ends up here too. The text then takes the place of the answer.
      const answer = await step().catch((error: { message?: string }) => `failed: ${error.message}`);
      // JSON drops keys whose value is undefined. A step that answers undefined as a whole leaves
      // its line blank.
      this.told.update((told) => [...told, { name, text: JSON.stringify(answer) }]);
    }
  }
}

/**
 * Turns lists into their lengths and leaves false and undefined alone: { member_ids: [4, 9],
 * event_ids: false } becomes { member_ids: 2, event_ids: false }. An empty list counts as 0, so it
 * can be told from a field that has no list.
 */
const counted = (lists: Record<string, readonly unknown[] | false | undefined>) =>
  Object.fromEntries(Object.entries(lists).map(([name, list]) => [name, list ? list.length : list]));
