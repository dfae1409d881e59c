/*
 * Lets the loading of the component change the screen, so that `open` finds another one when it is
 * about to present.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it } from 'vitest';
import { SheetService } from './sheet.service';

@Component({ template: '' })
class EmptyComponent {}

it('opens no sheet over another screen than the one that asked for it', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
  // Gives the component only after the navigation has ended; the wildcard route lets "/another"
  // match.
  const overSlowLine = () => TestBed.inject(Router).navigateByUrl('/another');

  const result = await TestBed.inject(SheetService).open(() => overSlowLine().then(() => EmptyComponent), {});

  expect(result).toBeUndefined();
  expect(document.querySelector('ion-modal, ion-alert')).toBeNull();
});
