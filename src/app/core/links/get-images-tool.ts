import type { LocalConfigProvider } from '../settings/local-config.provider';

export const GetImagesTool = {
  getImagePartner48x48: (settings: LocalConfigProvider, partnerId: number) =>
    `${settings.getServer()}/web/image/res.partner/${partnerId}/image_small/48x48`,
};
