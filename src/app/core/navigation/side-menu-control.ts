import { Injectable, signal } from '@angular/core';

/** Switches the side menu "mainmnu" from anywhere; the menu itself is loaded when it is first switched on. */
@Injectable({ providedIn: 'root' })
export class SideMenuControl {
  readonly enabled = signal(false);
  readonly isOpen = signal(false);

  open(): void {
    if (this.enabled()) this.isOpen.set(true);
  }

  close(): void {
    this.isOpen.set(false);
  }
}
