import type { Area } from '../../area.ts';
import { form, json, type Exchange } from '../../http/routes.ts';
import { chars } from '../../orm/fields.ts';
import type { Values } from '../../orm/values.ts';
import { changeGroup, sessionInfo } from './groups.ts';
import { providers, signInWithProvider } from './providers.ts';

/** The contact form becomes a lead of the sales team; what is missing is named. */
function contact({ env, params }: Exchange): Values {
  const missing = ['contact_name', 'email_from', 'description'].filter((name) => !String(params[name] || '').trim());
  if (missing.length) return { error_fields: missing };
  const { contact_name, email_from, description } = params;
  const name = env.say({ es: 'Contacto desde la aplicación', en: 'Contact from the app', zh: '來自應用的聯絡' });
  const lead = env
    .trust()
    .model('crm.lead')
    .create({ name: `${name}: ${String(contact_name)}`, type: 'lead', contact_name, email_from, description });
  return { id: lead.id };
}

/** What people do with their own account, and their way to the network's company. */
export const account: Area = {
  models: {
    'res.users': {
      fields: chars('oauth_access_token', { secret: true, fixed: true }),
      methods: { change_current_generic_group: changeGroup },
    },
    // The company that runs the network comes first.
    'res.company': { order: 'id', fields: chars('street2 fax facebook twitter linkedin') },
  },
  routes: [
    json('/web/session/get_session_info', sessionInfo),
    json('/web/app/oauth/providers', providers, { open: true }),
    json('/web/app/oauth/signin', signInWithProvider, { open: true }),
    form('/website_form/crm.lead', contact, { open: true }),
  ],
};
