import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { SystemBrowser } from '../phone/system-browser';
import { SystemLinks } from '../phone/system-links';
import { UtilsService } from './utils.service';

it.each([
  ['openLink_Web', 'espiga.example', 'https://espiga.example'],
  ['openLink_Web', 'http://espiga.example', 'http://espiga.example'],
  ['openLink_Web', 'Https://espiga.example', 'Https://espiga.example'],
  ['openLink_Web', 'httpd.example', 'https://httpd.example'],
  ['openLink_Mail', 'ana+red@espiga.example', 'mailto:ana%2Bred@espiga.example'],
  ['openLink_Mail', 'ana@espiga.example?bcc=x@evil.example', 'mailto:ana@espiga.example%3Fbcc%3Dx@evil.example'],
] as const)('%s of %s opens %s', (method, field, address) => {
  const open = vi.fn();
  const providers = [SystemBrowser, SystemLinks].map((provide) => ({ provide, useValue: { open } }));
  TestBed.configureTestingModule({ providers });
  TestBed.inject(UtilsService)[method](field);
  expect(open).toHaveBeenCalledWith(address);
});
