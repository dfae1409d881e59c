/**
 * What a call returned. The client hands over the whole reply where the result is false, 0, null or empty,
 * and a reply is truthy: read such results through here.
 */
export function resultOf(answer: unknown): unknown {
  const isReply = typeof answer === 'object' && answer !== null && 'jsonrpc' in answer;
  return isReply ? (answer as { result?: unknown }).result : answer;
}

/** Whether a write (true) or a create (the new id) went through; any other answer is a refusal. */
export function isSaved(answer: unknown): boolean {
  const result = resultOf(answer);
  return result === true || (typeof result === 'number' && result > 0);
}

/** The answer to a write or a create; rejects unless it went through. */
export async function saved<T>(answer: Promise<T>): Promise<T> {
  if (!isSaved(await answer)) throw new Error('The server saved nothing.');
  return answer;
}
