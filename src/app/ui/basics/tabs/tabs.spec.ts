/*
 * Drives a tab row and its panel through real key events, with the chosen tab bound both ways to
 * the host's signal.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { TabPanelDirective } from './tab-panel.directive';
import { TabRowComponent } from './tab-row.component';

@Component({
  imports: [TabPanelDirective, TabRowComponent],
  template: `
    <app-tab-row #row [tabs]="tabs" [(chosen)]="chosen" />
    <div [tabPanel]="row"></div>
  `,
})
class ScreenComponent {
  readonly tabs = [
    [1, 'COMUN_INFO'],
    [2, 'MESSENGE_MAIL_TITLE'],
    [3, 'TODO_TASKS'],
  ] as const;
  readonly chosen = signal<1 | 2 | 3>(1);
}

it('turns by the arrow keys, round its ends, and names what it shows', async () => {
  const fixture = TestBed.createComponent(ScreenComponent);
  const screen = fixture.nativeElement as HTMLElement;
  // Only an element in the document can take the focus, and the keys below are sent to whichever
  // has it.
  document.body.append(screen);
  await fixture.whenStable();
  const find = (selector: string) => screen.querySelector<HTMLElement>(selector)!;
  find('[role=tab]').focus();
  // Starts at index 0: left gives (0 - 1) % 3 = -1, which `at` takes as the last, tab 3. Right
  // then gives (2 + 1) % 3 = 0, tab 1, and once more index 1, tab 2.
  for (const [key, tab] of [
    ['ArrowLeft', 3],
    ['ArrowRight', 1],
    ['ArrowRight', 2],
  ] as const) {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    await fixture.whenStable();
    expect(fixture.componentInstance.chosen()).toBe(tab);
    // The one stop of the tab key has to move along with the focus.
    expect(document.activeElement).toBe(find('[tabindex="0"]'));
    expect(find('[role=tabpanel]').getAttribute('aria-labelledby')).toBe(find('[aria-selected=true]').id);
    expect(find('[aria-selected=true]').getAttribute('aria-controls')).toBe(find('[role=tabpanel]').id);
  }
  screen.remove();
});
