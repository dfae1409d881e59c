import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { NavigatorService } from './navigator.service';

const cases: [visited: string[], back: string][] = [
  [[], '/app/wall'],
  [['/a'], '/app/wall'],
  [['/a', '/b', '/c'], '/b'],
  // Returning cuts the history, so that back never leads forward again.
  [['/a', '/b', '/c', '/b'], '/a'],
  [['/a', '/b', '/b?tab=2'], '/b'],
];

it.each(cases)('after %j back leads to %s', (visited, back) => {
  const navigator = TestBed.inject(NavigatorService);
  for (const address of visited) navigator.setDefaultHref(address);
  expect(navigator.getDefaultHref()).toBe(back);
});
