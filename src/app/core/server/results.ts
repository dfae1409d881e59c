/** Whether a write (true) or a create (the new id) went through; any other answer is a refusal. */
export function isSaved(answer: unknown): boolean {
  return answer === true || (typeof answer === 'number' && answer > 0);
}

/** The answer to a write or a create; rejects unless it went through. */
export async function saved<T>(answer: Promise<T>): Promise<T> {
  if (!isSaved(await answer)) throw new Error('The server saved nothing.');
  return answer;
}
