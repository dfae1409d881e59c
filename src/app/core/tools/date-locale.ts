/** Gives dates the interface's language; the date library itself is fetched beside the first screen. */
export function setDateLocale(code: string): void {
  void import('./dates').then(({ dayjs }) => dayjs.locale(code));
}
