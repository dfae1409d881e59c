/*
 * Has `pictureAddress` build the address of a partner's small picture: for id 7 the path ends in
 * `/res.partner/7/image_small/48x48`.
 */
import type { LocalConfigProvider } from '../settings/local-config.provider';
import { pictureAddress } from './picture-address';

export const GetImagesTool = {
  getImagePartner48x48: (settings: LocalConfigProvider, partnerId: number) =>
    pictureAddress(settings, 'res.partner', partnerId, { field: 'image_small', size: [48, 48] }),
};
