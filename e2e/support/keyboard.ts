import type { CDPSession, Page } from 'playwright-core';
import { rest } from './rest.ts';

/** What a screen reader says of a place. */
export interface Heard {
  role: string;
  name: string;
  description: string;
  states: Record<string, unknown>;
}

/** Somebody who hears the app and has only a keyboard. */
export class Listener {
  private readonly page: Page;
  private reader?: CDPSession;

  constructor(page: Page) {
    this.page = page;
  }

  /** What has the focus. */
  async here(): Promise<Heard> {
    await rest(this.page);
    this.reader ??= await this.page.context().newCDPSession(this.page);
    const { result } = await this.reader.send('Runtime.evaluate', { expression: `(${innermost})()` });
    const { nodes } = await this.reader.send('Accessibility.getPartialAXTree', {
      objectId: result.objectId,
      fetchRelatives: false,
    });
    const [node] = nodes;
    const text = (part?: { value?: unknown }) => String(part?.value ?? '');
    const states = Object.fromEntries((node?.properties ?? []).map(({ name, value }) => [name, value.value]));
    return { role: text(node?.role), name: text(node?.name), description: text(node?.description), states };
  }

  /** Goes on with a key, the tab key as a rule, until it hears this. */
  async goTo(role: string, name: RegExp, key = 'Tab'): Promise<Heard> {
    const passed: string[] = [];
    for (let heard = await this.here(); ; heard = await this.here()) {
      if (heard.role === role && name.test(heard.name)) return heard;
      passed.push(`${heard.role} "${heard.name}"`);
      if (passed.length > 80) throw new Error(`No ${role} ${name} among ${passed.join(', ')}`);
      await this.page.keyboard.press(key);
    }
  }

  async press(role: string, name: RegExp, key = 'Tab'): Promise<void> {
    await this.goTo(role, name, key);
    await this.page.keyboard.press('Enter');
  }
}

/** Runs in the page. */
function innermost(): Element | null {
  let place = document.activeElement;
  while (place?.shadowRoot?.activeElement) place = place.shadowRoot.activeElement;
  return place;
}
