/*
 * Sends `error` and `online` by hand to a picture with a bound address, so the test needs no real
 * loss of the line.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { InsteadDirective } from './instead.directive';

@Component({ imports: [InsteadDirective], template: `<img alt="" instead="none.svg" [src]="address()" />` })
class HostComponent {
  readonly address = signal('http://server/1');
}

it('asks again for a lost picture once the line is back, unless another one has taken its place', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  await fixture.whenStable();
  const picture = (fixture.nativeElement as HTMLElement).querySelector('img')!;
  const lose = () => picture.dispatchEvent(new Event('error'));
  const reconnect = () => window.dispatchEvent(new Event('online'));

  lose();
  expect(picture.src).toMatch(/none.svg$/);
  reconnect();
  expect(picture.src).toBe('http://server/1');

  // The directive remembers /1 as failed, but the binding then writes /2 over "none.svg". As the
  // address no longer ends in that name, `online` must not bring /1 back.
  lose();
  fixture.componentInstance.address.set('http://server/2');
  await fixture.whenStable();
  reconnect();
  expect(picture.src).toBe('http://server/2');
});
