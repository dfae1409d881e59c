import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Camera } from './camera';
import { DeviceFiles } from './files';
import type { PhoneTrial } from './phone-trial';
import { PushFacility, type PushListener } from './push';
import { Scanner } from './scanner';
import { Sharing } from './sharing';
import { SystemLinks } from './system-links';

type Answer = (options: Record<string, unknown>) => unknown;

const page = globalThis as Record<string, unknown>;

describe('on a phone', () => {
  /** What the native side answers, by plugin and method; a thrown answer is a refusal. */
  let answers: Record<string, Answer>;
  const heard: Record<string, (event: unknown) => void> = {};
  // Being async, it turns a throwing answer into a rejection. A method without an entry resolves
  // to undefined, as `SocialLogin.initialize` does in the Facebook test.
  const call = async (plugin: string, method: string, options: Record<string, unknown>) =>
    answers[`${plugin}.${method}`]?.(options);
  // Capacitor finds a native method only through these headers, so a method that a service newly
  // calls must be listed here too.
  const methods = {
    AppLauncher: ['openUrl'],
    Camera: ['takePhoto', 'chooseFromGallery'],
    CapacitorBarcodeScanner: ['scanBarcode'],
    FileViewer: ['openDocumentFromLocalPath'],
    Filesystem: ['readFile', 'writeFile'],
    PushNotifications: ['addListener', 'requestPermissions', 'register'],
    SocialLogin: ['initialize', 'login', 'providerSpecificCall'],
  };

  beforeEach(() => {
    answers = {};
    // Capacitor's core recognises Android by this object, whereas `Phone` asks `getPlatform`.
    page['androidBridge'] = {};
    page['Capacitor'] = {
      getPlatform: () => 'android',
      PluginHeaders: Object.entries(methods).map(([name, names]) => ({
        name,
        methods: names.map((method) => ({ name: method, rtype: method === 'addListener' ? 'callback' : 'promise' })),
      })),
      nativePromise: call,
      nativeCallback: (_plugin: string, _method: string, options: { eventName: string }, hear: () => void) => {
        heard[options.eventName] = hear;
      },
    };
  });
  // The browser test at the end relies on this: without `Capacitor` on the page, `platformName`
  // falls back to "web".
  afterEach(() => {
    delete page['androidBridge'];
    delete page['Capacitor'];
  });

  it('gives pictures in full size, as data URLs', async () => {
    const camera = TestBed.inject(Camera);
    // The photo's uri carries the options and the read echoes its path, so the data URL reveals
    // what the camera was asked: quality 100 with editing gives "100-in-app".
    answers = {
      'Camera.takePhoto': ({ quality, editable }) => ({ uri: `${quality}-${editable}`, metadata: { format: 'jpg' } }),
      'Camera.chooseFromGallery': () => ({ results: [] }),
      'Filesystem.readFile': ({ path }) => ({ data: path }),
    };
    expect(await camera.take({ quality: 100, editing: true })).toBe('data:image/jpeg;base64,100-in-app');
    await expect(camera.pick({ quality: 75, editing: false })).rejects.toThrow('No picture');
  });

  it('tells a cancelled scan from a failed one', async () => {
    const scanner = TestBed.inject(Scanner);
    // `nativeScan` compares the `code` property; the message repeats it so that `toThrow` can
    // match.
    const refuse = (code: string) => () => {
      throw Object.assign(new Error(code), { code });
    };
    answers['CapacitorBarcodeScanner.scanBarcode'] = () => ({ ScanResult: 'https://velquin.example/groups/a-12' });
    expect(await scanner.scan()).toBe('https://velquin.example/groups/a-12');
    answers['CapacitorBarcodeScanner.scanBarcode'] = refuse('OS-PLUG-BARC-0006');
    expect(await scanner.scan()).toBe('');
    answers['CapacitorBarcodeScanner.scanBarcode'] = refuse('OS-PLUG-BARC-0007');
    await expect(scanner.scan()).rejects.toThrow('0007');
  });

  it('fails a share that no app takes, and only logs a call that none takes', async () => {
    const logged = vi.spyOn(console, 'error').mockReturnValue();
    // The launcher doesn't throw when no app takes an address, it answers with `completed: false`.
    answers['AppLauncher.openUrl'] = () => ({ completed: false });
    await expect(TestBed.inject(Sharing).whatsapp({ text: 'Hello' })).rejects.toThrow('whatsapp');
    await TestBed.inject(SystemLinks).open('tel:5551234');
    // Exactly one entry: the link went through `tell`, which logs, while the share rejected
    // without logging.
    expect(logged).toHaveBeenCalledOnce();
    logged.mockRestore();
  });

  it('opens a file only after it was written', async () => {
    const steps: string[] = [];
    answers = {
      'Filesystem.writeFile': ({ path, data, directory }) => {
        steps.push(`${directory}/${path}: ${data}`);
        return { uri: 'file:///voucher.pdf' };
      },
      'FileViewer.openDocumentFromLocalPath': ({ path }) => void steps.push(`open ${path}`),
    };
    await TestBed.inject(DeviceFiles).saveAndOpen(new Blob(['ABC'], { type: 'application/pdf' }), 'voucher');
    // "QUJD" is "ABC" in base64, the extension follows from the blob's type, and the viewer gets
    // the uri that the write returned.
    expect(steps).toEqual(['CACHE/voucher.pdf: QUJD', 'open file:///voucher.pdf']);
  });

  it('gets a token from Facebook on iOS, where only an app that may track is given one', async () => {
    // Only the tracking request fills this in, so a login made before it would yield an empty
    // token.
    let accessToken: object | null = null;
    answers = {
      'SocialLogin.providerSpecificCall': () => void (accessToken = { token: 'proof' }),
      'SocialLogin.login': () => ({ provider: 'facebook', result: { accessToken, profile: {} } }),
    };
    const { nativeSignIn } = await import('./native-sign-in');
    expect(await nativeSignIn('facebook', 'ios')).toMatchObject({ token: 'proof' });
  });

  it('passes on what comes from the push service', async () => {
    const on = { registered: vi.fn(), failed: vi.fn(), received: vi.fn(), tapped: vi.fn() };
    await TestBed.inject(PushFacility).listen(on satisfies PushListener);
    heard['registration']?.({ value: 'token' });
    // A notice without data must still reach the listener as an empty object.
    heard['pushNotificationReceived']?.({ id: '1' });
    heard['pushNotificationActionPerformed']?.({ notification: { data: { type: 'comment' } } });
    expect(on.registered).toHaveBeenCalledWith('token');
    expect(on.received).toHaveBeenCalledWith({});
    expect(on.tapped).toHaveBeenCalledWith({ type: 'comment' });
  });
});

it('lets a test play the phone', async () => {
  const trial: PhoneTrial = { platform: 'ios' };
  page['velquinPhone'] = trial;
  const push = TestBed.inject(PushFacility);
  // `RunningTrial` already holds the object, so the page can be cleared for later tests.
  delete page['velquinPhone'];
  // Nobody listens yet: the token waits on a promise that `listen` resolves.
  trial.deliverToken?.('early');
  const registered = vi.fn();
  await push.listen({ registered, failed: vi.fn(), received: vi.fn(), tapped: vi.fn() });
  await TestBed.inject(Sharing).mail('Velquin', 'One & two\nthree');
  expect(registered).toHaveBeenCalledWith('early');
  // The line feed becomes CR LF, hence "%0D%0A", and "&" becomes "%26" so that it can't end the
  // body.
  expect(trial.left).toMatchObject([
    { kind: 'share', target: 'mail', address: 'mailto:?subject=Velquin&body=One%20%26%20two%0D%0Athree' },
  ]);
});

it('rejects in a browser when the file chooser is closed', async () => {
  // The event fires during the click itself, so the picker must be listening for it beforehand.
  const click = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    this.dispatchEvent(new Event('cancel'));
  });
  await expect(TestBed.inject(Camera).pick({ quality: 75, editing: false })).rejects.toThrow('No picture');
  click.mockRestore();
});
