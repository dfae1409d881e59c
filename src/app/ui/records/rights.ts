/** Whether a button shows: it has an address, and its right, if it needs one, is granted. A rejection is a no. */
export async function isOffered(address: string | undefined, right?: () => Promise<unknown>): Promise<boolean> {
  return !!address && (!right || !!(await right().catch(() => false)));
}
