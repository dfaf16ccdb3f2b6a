// Opens addresses outside of the app. All addresses from documents, messages and responses must be opened here, so that
// unsafe ones are blocked.

import { readUrl } from './address.ts';
import { browserHistory } from './history.ts';

const allowedProtocols = new Set(['http:', 'https:', 'tel:', 'mailto:', 'sms:', 'geo:']);

/** A window that was opened within a user gesture and waits for its address. */
interface PendingWindow {
  /** Returns false if the window is blocked or closed, or if the address does not lead to a web page. */
  show(address: string): boolean;
  close(): void;
}

/**
 * Must be called within the user gesture itself, because browsers block windows that are opened later. Until `show` is
 * called, the window displays `placeholder`.
 */
export function openPendingWindow(placeholder = ''): PendingWindow {
  const openedWindow = window.open('', '_blank');
  // In browsers inside other apps, `window.open` sometimes opens no new window and returns the current one.
  const newWindow = openedWindow === window ? null : openedWindow;
  if (newWindow) {
    newWindow.opener = null;
    showPlaceholder(placeholder, newWindow.document);
  }
  return {
    show(address) {
      const page = pageAddress(address);
      if (!page || !newWindow || newWindow.closed) return false;
      newWindow.location.replace(page);
      return true;
    },
    close: () => newWindow?.close(),
  };
}

function showPlaceholder(text: string, page: Document): void {
  const viewport = page.createElement('meta');
  viewport.name = 'viewport';
  viewport.content = 'width=device-width';
  page.head.append(viewport);
  page.body.style.cssText = 'display: grid; place-items: center; height: 90vh; color: gray; font: 1rem system-ui';
  page.body.textContent = text;
}

/**
 * Opens a web page in a new window, or in place of the app if the browser allows no other window. Addresses
 * such as `tel:` open in another app. Returns false if the address is invalid or unsafe.
 */
export function openExternal(address: string): boolean {
  const url = parseSafeUrl(address);
  if (!url) return false;
  if (!url.protocol.startsWith('http') || !openPendingWindow().show(url.href)) browserHistory.leave(url.href);
  return true;
}

/** Whether the text consists of nothing but an absolute address that `openExternal` would open. */
export function isOutsideAddress(text: string): boolean {
  return /^[^/\s]\S*$/.test(text) && parseSafeUrl(text) !== undefined;
}

/** Returns the address if it leads to a web page, and otherwise undefined. */
export function pageAddress(address: string): string | undefined {
  const url = parseSafeUrl(address);
  return url?.protocol.startsWith('http') ? url.href : undefined;
}

/** Accepts absolute addresses, and those on the app's own server, which begin with "/". */
function parseSafeUrl(address: string): URL | undefined {
  const base = address.startsWith('/') ? location.origin : undefined;
  const url = readUrl(address, base);
  return url && allowedProtocols.has(url.protocol) ? url : undefined;
}
