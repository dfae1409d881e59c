import type { Users } from '@core/database/users';

/** The signed-in user's own picture, which the device holds. */
export const userPicture = ({ image }: Pick<Users, 'image'>): string =>
  image ? `data:image/png;base64,${image}` : 'assets/imgs/user-avatar.svg';
