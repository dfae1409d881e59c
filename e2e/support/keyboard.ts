import type { CDPSession, JSHandle, Page } from 'playwright-core';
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
  private news?: JSHandle<string[]>;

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

  /** What was told by itself since this was last asked, wherever the focus is, but for waits: a busy machine has more. */
  async told(): Promise<string[]> {
    await rest(this.page);
    this.news ??= await this.page.evaluateHandle(followNews);
    const told = await this.news.evaluate((news) => news.splice(0));
    return told.filter((text) => text !== 'Cargando');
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

/** Runs in the page: collects what appears in its live regions, of a status all that it says. */
function followNews(): string[] {
  const news: string[] = [];
  new MutationObserver((changes) => {
    const came = changes.flatMap(({ type, target, addedNodes }) =>
      type === 'characterData' ? target : [...addedNodes],
    );
    const whole = came.filter(
      (node) => node.isConnected && !came.some((other) => other !== node && other.contains(node)),
    );
    const told = whole.flatMap((node) => {
      const place = node instanceof Element ? node : node.parentElement;
      const region = place?.closest('[aria-live], [role=status], [role=log]');
      if (!region || region.matches('[aria-live=off], [aria-hidden=true] *')) return [];
      return region.matches('[role=status]') ? region : node;
    });
    news.push(...[...new Set(told)].map((node) => node.textContent!.replace(/\s+/g, ' ').trim()).filter(Boolean));
  }).observe(document, { subtree: true, childList: true, characterData: true });
  return news;
}
