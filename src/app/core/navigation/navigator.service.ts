import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';
import { asBack } from './directions';

/** The visited addresses, cut back at each return, so that going back never runs in circles. */
@Injectable({ providedIn: 'root' })
export class NavigatorService {
  private readonly router = inject(Router);

  private navigationProccess: string[] = [];

  /** Records a completed navigation, by the address that was asked for. */
  setDefaultHref(address: string): void {
    const known = this.navigationProccess.indexOf(address);
    if (known >= 0) this.navigationProccess.length = known + 1;
    else this.navigationProccess.push(address);
  }

  /** Goes back one entry, or to the start page. */
  onClick_BeforePage(): void {
    void this.router.navigateByUrl(this.getDefaultHref(), asBack);
  }

  getDefaultHref(): string {
    return this.navigationProccess.at(-2) ?? CONFIG_PAGE_BACKEND_START;
  }

  clearHistory(): void {
    this.navigationProccess = [];
  }

  removeLast(count = 1): void {
    this.navigationProccess.length = Math.max(0, this.navigationProccess.length - count);
  }
}
