import type { Page } from '@playwright/test';

/**
 * Simulates browsers that translate a page. They replace each text node by their own, including those added later.
 * Chrome wraps the new text in an element, Safari does not. The text itself stays the same here.
 */
export async function translatePage(page: Page, { as }: { as: 'Chrome' | 'Safari' }): Promise<void> {
  await page.addInitScript((hasElement) => {
    const translated = new WeakSet<Text>();

    function translate(text: Text): void {
      if (translated.has(text) || text.parentElement?.closest('script, style, title')) return;
      const own = new Text(text.data);
      translated.add(own);
      const element = document.createElement('font');
      text.replaceWith(hasElement ? element : own);
      if (hasElement) element.append(own);
    }

    function translateAll(node: Node): void {
      if (node instanceof Text) translate(node);
      else [...node.childNodes].forEach(translateAll);
    }

    new MutationObserver((changes) => {
      for (const { target, addedNodes } of changes) [target, ...addedNodes].forEach(translateAll);
    }).observe(document, { subtree: true, childList: true, characterData: true });
  }, as === 'Chrome');
}
