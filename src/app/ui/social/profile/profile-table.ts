/** Everything in which the reading of one kind of profile differs from another. */
export interface ProfileTable<T> {
  /** Whose changes the profile shows. */
  model?: string;
  /** Undefined where the server has no such record for the user. */
  read: (id: number) => Promise<T | undefined>;
  /** The screen that takes the place of one whose read has failed. Without one, the profile stays and says so. */
  failsTo?: () => string;
  /** It says so also when it leaves. */
  tellsFailure?: boolean;
}
