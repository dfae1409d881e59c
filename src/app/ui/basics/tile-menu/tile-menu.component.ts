import { Component, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { Users } from '@core/database/users';
import { TranslatePipe } from '@core/i18n/translate';
import { UsersService } from '@core/session/users.service';
import { IconComponent } from '../icon/icon.component';
import type { Tile } from './tile';

/** Coloured tiles, two to a row, each of which leads to a screen or unfolds a list of them. */
@Component({
  selector: 'app-tile-menu',
  imports: [IconComponent, RouterLink, TranslatePipe],
  templateUrl: './tile-menu.component.html',
  styleUrl: './tile-menu.component.css',
})
export class TileMenuComponent {
  private readonly users = inject(UsersService);

  readonly tiles = input.required<readonly Tile[]>();
  /** Whose rights count; without one, the tiles that need a right are hidden. */
  readonly user = input<Pick<Users, 'grups'>>();

  protected readonly unfolded = signal<readonly Tile[]>([]);

  protected isShown({ right }: Tile): boolean {
    return !right || this.users.belongsGroup(this.user(), right);
  }

  protected toggle(tile: Tile): void {
    this.unfolded.update((open) => (open.includes(tile) ? open.filter((other) => other !== tile) : [...open, tile]));
  }
}
