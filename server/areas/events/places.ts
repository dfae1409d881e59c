import type { Call } from '../../orm/declaration.ts';
import type { Rec } from '../../orm/record.ts';

const withAddress = (partner: Rec): string =>
  [partner.name, partner.text('street'), partner.text('city'), partner.one('country_id')?.name]
    .filter(Boolean)
    .join(', ');

/** The partners' search by name: with `show_address` in the context, each name tells where the partner is. */
export function searchPlaces({ env, model, args, kwargs }: Call): [number, string][] {
  const [name = kwargs['name'], domain = kwargs['args'], , limit = kwargs['limit']] = args;
  const found = model.nameSearch(name, domain, limit);
  if (!env.context['show_address']) return found;
  return model.browse(found.map(([id]) => id)).map((partner) => [partner.id, withAddress(partner)]);
}
