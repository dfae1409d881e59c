import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { storageKeyObject_positionRecovery } from '@core/settings/keys';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { ClickToolService } from './click-tool.service';

/** A screen to come back to after a sign-in: one with an address of its own, or that of a product. */
export interface PositionRecoveryInterface {
  isDirectPage: boolean;
  pageName?: string;
  id?: number;
}

/** Keeps one screen on the device, also across restarts, and opens it again. */
@Injectable({ providedIn: 'root' })
export class RecoveryPositionAfterLogin {
  private readonly settings = inject(LocalConfigProvider);
  private readonly router = inject(Router);
  private readonly links = inject(ClickToolService);

  setPosition(position: PositionRecoveryInterface): void {
    this.settings.setObject(storageKeyObject_positionRecovery, position);
  }

  getPosition(): PositionRecoveryInterface | null {
    return this.settings.getObject(storageKeyObject_positionRecovery);
  }

  removePosition(): void {
    this.settings.removeObject(storageKeyObject_positionRecovery);
  }

  doRecoveryPosition(): void {
    const position = this.getPosition();
    if (!position) return;
    if (!position.isDirectPage) this.links.openServerLink(`/product/tamsel-${position.id}`);
    else if (position.pageName) void this.router.navigateByUrl(position.pageName);
    this.removePosition();
  }
}
