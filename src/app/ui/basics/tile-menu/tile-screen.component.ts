import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { Router } from '@angular/router';
import type { Users } from '@core/database/users';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { ownScope } from '@core/navigation/scope';
import { UsersService } from '@core/session/users.service';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '../header/page-header.component';
import type { Tile } from './tile';
import { TileMenuComponent } from './tile-menu.component';

/** A whole screen that is a title over a tile menu. It reads the user's rights once, if a tile needs one. */
@Component({
  selector: 'app-tile-screen',
  imports: [IonContent, PageHeaderComponent, TileMenuComponent, TranslatePipe],
  template: `
    <app-page-header [title]="title() | translate" [start]="start()" />
    <ion-content><app-tile-menu [tiles]="tiles()" [user]="user()" /></ion-content>
  `,
  styles: ':host { display: contents; }',
  host: { '[attr.title]': 'null' },
})
export class TileScreenComponent implements OnInit {
  private readonly users = inject(UsersService);
  private readonly loading = inject(LoadingService);

  /** A translation key. */
  readonly title = input.required<TextKey>();
  readonly tiles = input.required<readonly Tile[]>();
  /** When missing: the menu button, unless the address asks for the back button with ";backbtn=1". */
  readonly start = input<'menu' | 'plain-menu' | 'back'>(ownScope(inject(Router)) ? 'back' : 'menu');

  protected readonly user = signal<Users | undefined>(undefined);

  ngOnInit(): void {
    if (this.tiles().some((tile) => tile.right)) void this.loadUser();
  }

  private async loadUser(): Promise<void> {
    try {
      this.user.set(await this.loading.during(this.users.getUser()));
    } catch (failure) {
      this.loading.showError(failure);
    }
  }
}
