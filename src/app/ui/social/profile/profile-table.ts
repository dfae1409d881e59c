/** Everything in which the reading of one kind of profile differs from another. */
export interface ProfileTable<T> {
  /** Undefined where the server has no such record for the user. */
  read: (id: number) => Promise<T | undefined>;
  /** The read waits for this, without the overlay. */
  waitsFor?: () => Promise<unknown>;
  /** Runs after each read that counts. */
  shown?: (record: T) => void;
  /** Whether a return to the screen reads the record again; it doesn't when missing. */
  readsAgain?: () => boolean;
  /** The screen that takes the place of one whose read has failed. Without one, the profile stays and says so. */
  failsTo?: (isMissing: boolean) => string | undefined;
  /** It says so also when it leaves. */
  tellsFailure?: boolean;
}
