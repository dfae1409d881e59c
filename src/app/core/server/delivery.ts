import { isUnanswered } from './failures';

/** What would be there twice if it were sent twice, such as a comment or a seat. */
export class Delivery {
  /** No answer came: it may have arrived all the same. The user decides whether to send it again. */
  isInDoubt = false;

  async of<T>(sending: Promise<T>): Promise<T> {
    try {
      const answer = await sending;
      this.isInDoubt = false;
      return answer;
    } catch (failure) {
      this.isInDoubt ||= isUnanswered(failure);
      throw failure;
    }
  }
}
