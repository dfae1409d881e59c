/** Resolves after so many ms. */
export const pause = (ms: number) => new Promise<void>((over) => setTimeout(over, ms));
