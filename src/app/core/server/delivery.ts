import { signal } from '@angular/core';
import { isUnanswered } from './failures';

/** What would be there twice if it were sent twice, such as a comment or a seat. */
export class Delivery<Sent = void> {
  /** What got no answer: it may have arrived all the same. */
  lost: readonly Sent[] = [];
  readonly isUnderWay = signal(false);

  /** The user decides whether to send it again. */
  get isInDoubt(): boolean {
    return this.lost.length > 0;
  }

  async of<T>(sending: Promise<T>, sent: Sent): Promise<T> {
    this.isUnderWay.set(true);
    try {
      const answer = await sending;
      this.lost = [];
      return answer;
    } catch (failure) {
      if (isUnanswered(failure)) this.lost = [...this.lost, sent];
      throw failure;
    } finally {
      this.isUnderWay.set(false);
    }
  }
}
