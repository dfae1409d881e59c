/*
 * Gives a header its optional buttons and carries out their taps. Four of them open a fixed
 * screen, while the scan button hands what was read to the link service. The cart's number comes
 * from a shared count, which is asked to refresh at an idle moment after creation.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { Scanner } from '@core/phone/scanner';
import { idle } from '@core/tools/idle';
import { ClickToolService } from '@data/links/click-tool.service';
import { WithCountPipe } from '../filters/with-count.pipe';
import { IconComponent } from '../icon/icon.component';
import { CartCount } from './cart-count';

/** The social screens' buttons at the end of their header; each input shows one. */
@Component({
  selector: 'app-header-buttons',
  imports: [IconComponent, TranslatePipe, WithCountPipe],
  templateUrl: './header-buttons.component.html',
  styles: ':host { display: contents; }',
})
export class HeaderButtonsComponent {
  private readonly router = inject(Router);
  private readonly scanner = inject(Scanner);
  private readonly links = inject(ClickToolService);
  private readonly cart = inject(CartCount);

  /**
   * The transform lets a bare attribute switch a button on: `showWall` without a value arrives as
   * an empty string and becomes true.
   */
  readonly showWall = input(false, { transform: booleanAttribute });
  readonly showNetworkOrder = input(false, { transform: booleanAttribute });
  readonly showQRScan = input(false, { transform: booleanAttribute });
  readonly showShoppingCart = input(false, { transform: booleanAttribute });
  readonly showSearch = input(false, { transform: booleanAttribute });

  /**
   * The shared signal itself, so a cart read elsewhere changes this number too. It holds -1 until
   * a cart has been read, and `withCount` adds no number for that.
   */
  protected readonly cartMenuBadge = this.cart.value;

  constructor() {
    // The screen asks for its own records first.
    void idle().then(() => this.cart.refresh());
  }

  protected onClick_Wall(): void {
    this.open('/app/wall');
  }

  protected onClick_NewNetworkOrder(): void {
    this.open('/app/network-orders/network-order-add');
  }

  protected async onClick_QRScan(): Promise<void> {
    try {
      this.links.openServerLink(await this.scanner.scan());
    } catch (error) {
      // A scan that fails ends here, and no link is opened.
      console.error(error);
    }
  }

  protected onClick_Cart(): void {
    this.open('/app/shopping-cart');
  }

  protected onClick_search(): void {
    this.open('/app/search');
  }

  private open(address: string): void {
    void this.router.navigateByUrl(address);
  }
}
