/** What a state can mean, and the colour that says so in its badge. */
export const TONES = {
  waiting: 'var(--ion-color-warning)',
  underWay: 'var(--ion-color-tertiary)',
  settled: 'var(--ion-color-success)',
  closed: 'var(--ion-color-primary)',
  failed: 'var(--ion-color-danger)',
};

type Meaning = keyof typeof TONES;

/** Colours for a record's states, from what each means. A state that isn't named has none. */
export function codeTone(states: Partial<Record<Meaning, string[]>>): (state: unknown) => string | undefined {
  const meanings = Object.keys(states) as Meaning[];
  const toneOf = new Map(meanings.flatMap((meaning) => states[meaning]!.map((state) => [state, TONES[meaning]])));
  return (state) => toneOf.get(state as string);
}
