/*
 * Checks which address `UtilsService` opens for what people type into a contact field. Each row
 * names a method, the field's text and the address expected. One fake `open` serves both the
 * browser and the system links, so a row proves the address but not which of the two got it.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { SystemBrowser } from '../phone/system-browser';
import { SystemLinks } from '../phone/system-links';
import { UtilsService } from './utils.service';

// In "099 111 2222 Y 098 222 3333" the lone Y still matches as a capital for a digit;
// `firstNumber` then cuts from it, as seven digits precede it. "1800-PAN" has only four and keeps
// its letters. "Ext." ends the match itself, since a small letter follows its capital.
it.each([
  ['openLink_Web', 'espiga.example', 'https://espiga.example'],
  ['openLink_Web', 'http://espiga.example', 'http://espiga.example'],
  ['openLink_Web', 'Https://espiga.example', 'Https://espiga.example'],
  ['openLink_Web', 'httpd.example', 'https://httpd.example'],
  ['openLink_Web', ' https://espiga.example ', 'https://espiga.example'],
  ['openLink_Mail', 'ana+red@espiga.example', 'mailto:ana%2Bred@espiga.example'],
  ['openLink_Mail', 'ana@espiga.example?bcc=x@evil.example', 'mailto:ana@espiga.example'],
  ['openLink_Mail', 'ana@espiga.example; x@evil.example', 'mailto:ana@espiga.example'],
  ['openLink_Mail', '"Ana Paredes" <ana@espiga.example>', 'mailto:ana@espiga.example'],
  ['openLink_Phone', '+593 (2) 222-3333', 'tel:+59322223333'],
  ['openLink_Phone', '02 222 3333 / 099 111 2222', 'tel:022223333'],
  ['openLink_Phone', '+49 30/1234–567', 'tel:+49301234567'],
  ['openLink_Phone', 'Tel. 02 222 3333 Ext. 12', 'tel:022223333'],
  ['openLink_Phone', '099 111 2222 Y 098 222 3333', 'tel:0991112222'],
  ['openLink_Phone', '1800-PAN', 'tel:1800PAN'],
  ['openLink_Whatsapp', '(+593) 99-111.2222, Ana', 'https://api.whatsapp.com/send?phone=593991112222'],
] as const)('%s of %s opens %s', (method, field, address) => {
  const open = vi.fn();
  const providers = [SystemBrowser, SystemLinks].map((provide) => ({ provide, useValue: { open } }));
  TestBed.configureTestingModule({ providers });
  TestBed.inject(UtilsService)[method](field);
  expect(open).toHaveBeenCalledWith(address);
});
