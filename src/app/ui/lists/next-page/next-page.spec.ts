/*
 * Feeds made-up intersection reports to the component and checks that only the last of a batch
 * decides whether it asks for a page.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { NextPageComponent } from './next-page.component';

afterEach(() => vi.unstubAllGlobals());

it.each([
  [[true], true],
  [[false], false],
  // A busy phone tells of several moves at once.
  [[false, true], true],
  [[true, false], false],
])('asks for a page after the reports %o: %s', (reports, asks) => {
  // The component's constructor creates the observer, which puts its callback here; the stub must
  // therefore stand before `createComponent`.
  let report = (_seen: object[]) => undefined as void;
  class Observer {
    observe = vi.fn();
    disconnect = vi.fn();
    constructor(callback: typeof report) {
      report = callback;
    }
  }
  vi.stubGlobal('IntersectionObserver', Observer);
  const fixture = TestBed.createComponent(NextPageComponent);
  fixture.componentRef.setInput('held', 10);
  const reached = vi.fn();
  fixture.componentInstance.reached.subscribe(reached);
  report(reports.map((isIntersecting) => ({ isIntersecting })));
  expect(reached).toHaveBeenCalledTimes(asks ? 1 : 0);
});
