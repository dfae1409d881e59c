import { inject, Injectable } from '@angular/core';
import { CONFIG_THEME_STATUSBAR_COLOR_DARK, CONFIG_THEME_STATUSBAR_COLOR_LIGHT } from '../../../config';
import { AppShell } from '../phone/app-shell';
import { THEME_KEY } from './keys';
import { LocalConfigProvider } from './local-config.provider';

/** Switches between the light and the dark look, the phone's status bar included. */
@Injectable({ providedIn: 'root' })
export class ThemeService {
  private readonly settings = inject(LocalConfigProvider);
  private readonly shell = inject(AppShell);

  private darkMode = false;

  setAppTheme(dark: boolean): void {
    this.darkMode = dark;
    this.settings.setFlag(THEME_KEY, dark);
    document.body.classList.toggle('dark', dark);
    void this.shell.setStatusBar(dark ? CONFIG_THEME_STATUSBAR_COLOR_DARK : CONFIG_THEME_STATUSBAR_COLOR_LIGHT);
  }

  initThemeLight(): false {
    this.setAppTheme(false);
    return false;
  }

  /** @public For a setting of the look: applies the stored choice. */
  initTheme(): boolean {
    const dark = this.getAppTheme();
    this.setAppTheme(dark);
    return dark;
  }

  /** @public The same: changes it. */
  toggleAppTheme(): void {
    this.setAppTheme(!this.darkMode);
  }

  getAppTheme(): boolean {
    return this.settings.getFlag(THEME_KEY);
  }
}
