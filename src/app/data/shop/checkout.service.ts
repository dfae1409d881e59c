import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavigatorService } from '@core/navigation/navigator.service';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { Drafts } from '../drafts';
import { OnepageDataService } from './onepage-data.service';
import { PaymentChain } from './payment-chain';

/** The way to the checkout, for the cart and for whatever else has put something into it. */
@Injectable({ providedIn: 'root' })
export class CheckoutService {
  private readonly onepage = inject(OnepageDataService);
  private readonly navigator = inject(NavigatorService);
  private readonly router = inject(Router);
  private readonly drafts = inject(Drafts);

  private readonly chains = new Map<number, PaymentChain>();

  /**
   * A payment goes on after its screen was left: a checkout opened meanwhile must not start another. The next user's
   * doesn't wait for it.
   */
  get paying(): OneAtATime {
    return this.drafts.of('payment', () => new OneAtATime());
  }

  /** The payment of an order: a checkout that is opened again knows how far it has come, and what was typed. */
  chainOf(orderId: number): PaymentChain {
    const chain = this.chains.get(orderId) ?? new PaymentChain(orderId, this.onepage);
    this.chains.set(orderId, chain);
    return chain;
  }

  /**
   * Reads the payment data and opens the checkout with it, unless the user has left; rejects when it can't be read.
   * Who has awaited something since the tap hands over the `navigator.here()` taken then.
   */
  async open(isStillHere = this.navigator.here()): Promise<void> {
    const data = await this.onepage.getOnepagePayment();
    if (!data) throw new Error('No payment data came.');
    if (isStillHere()) await this.router.navigateByUrl('/app/onepage', { state: { data } });
  }
}
