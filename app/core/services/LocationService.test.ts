/*
 * Drives the location service with a simulated browser device and checks what observers see and
 * when a dialog appears. A test sets the device's fields, and `change` announces the new state to
 * whoever listens. The service reacts asynchronously, so many expectations poll. Dialogs are
 * counted on the shared navigation stack, which is emptied before each test.
 */
import { reaction } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { setApplicationType } from '../data/applicationType.ts';
import { stack } from '../navigation/navigation.ts';
import { LocationService } from './LocationService.ts';

/** Simulates a device whose location permission and settings can change. */
class Device extends EventTarget {
  state: PermissionState = 'granted';
  isOn = true;

  constructor() {
    super();
    const getCurrentPosition = (found: (position: unknown) => void, failed: (error: unknown) => void) => {
      // Looks at the fields when it runs, not when the position was requested, so a request held
      // back by a prompt gets the state after the change. A device that is off fails with code 2
      // whatever the permission; a denied one fails with 1, which equals `PERMISSION_DENIED`.
      const answer = () =>
        this.isOn && this.state === 'granted'
          ? found({ coords: { latitude: 24.7, longitude: 46.7 } })
          : failed({ code: this.isOn ? 1 : 2, PERMISSION_DENIED: 1 });
      if (this.state === 'prompt') this.addEventListener('change', answer, { once: true });
      else answer();
    };
    // The device doubles as the permission status, because it has a `state` and fires `change`.
    vi.stubGlobal('navigator', { geolocation: { getCurrentPosition }, permissions: { query: async () => this } });
  }

  change(settings: Partial<Pick<Device, 'state' | 'isOn'>>): void {
    // Assign before dispatching, since listeners read the new values during the event.
    Object.assign(this, settings);
    this.dispatchEvent(new Event('change'));
  }
}

const countDialogs = () => stack.openEntries.filter(({ kind }) => kind === 'dialog').length;

// All test files share the stack.
beforeEach(() => stack.closeAll(stack.openEntries));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  setApplicationType('user');
});

test('observers get the current state, and each change of the permission or the device once', async () => {
  const device = new Device();
  const service = new LocationService();
  await service.initLocationStreamForUser();
  // The second call finds the watch in place and just checks again.
  await service.initLocationStreamForUser();

  const reportedValues: boolean[] = [];
  const stop = reaction(
    () => service.isLocationAvailable,
    (isAvailable) => reportedValues.push(isAvailable),
    { fireImmediately: true },
  );
  device.change({ state: 'denied' });
  await expect.poll(() => reportedValues).toEqual([true, false]);
  device.change({ state: 'granted' });
  await expect.poll(() => reportedValues).toEqual([true, false, true]);
  device.change({ isOn: false });
  await expect.poll(() => reportedValues).toEqual([true, false, true, false]);
  // Switching the device off leaves the permission granted; only `isOpenGps` turns false. No
  // dialog follows, because a check opens one only in the provider app.
  expect([service.permissionStatus, service.isOpenGps]).toEqual(['granted', false]);
  expect(countDialogs()).toBe(0);
  stop();
});

test('the app for service providers shows a dialog until the position is available', async () => {
  setApplicationType('provider');
  const device = new Device();
  device.isOn = false;
  const service = new LocationService();
  await service.initLocationStreamForUser();
  // This is the second failing check in a row, yet one dialog in total may be open.
  await service.checkLocationStatus();
  expect(countDialogs()).toBe(1);
  device.change({ isOn: true });
  await expect.poll(countDialogs).toBe(0);
});

test('askForPosition starts tracking the position, and shows a dialog when permission is denied', async () => {
  const device = new Device();
  const service = new LocationService();
  expect(await service.askForPosition()).toEqual(new GeoPoint(24.7, 46.7));
  // `askForPosition` starts the tracking without awaiting it, so availability can follow later
  // than the position.
  await expect.poll(() => service.isLocationAvailable).toBe(true);
  expect(countDialogs()).toBe(0);
  device.change({ state: 'denied' });
  expect(await service.askForPosition()).toBeUndefined();
  expect(countDialogs()).toBe(1);
  stack.top?.close();
});

test('askForPosition waits without a timeout for the answer to the permission prompt', async () => {
  vi.useFakeTimers();
  const device = new Device();
  device.state = 'prompt';
  const position = new LocationService().askForPosition();
  // A minute of fake time passes with the prompt unanswered; a timeout within it would have ended
  // the request and opened a dialog.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(countDialogs()).toBe(0);
  device.change({ state: 'granted' });
  expect(await position).toEqual(new GeoPoint(24.7, 46.7));
});
