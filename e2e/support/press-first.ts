import type { Browser, Locator } from '@playwright/test';

type Options = { timeout?: number };

const describe = (element: Element) => ({
  isField: element.matches('input, textarea, [contenteditable]'),
  hasFocus: element === document.activeElement,
});

/**
 * Playwright writes into fields that no hand can reach. From here on every field is pressed before it
 * is written into, and on a touch screen every press is a finger's.
 */
export async function writeAsHandsDo(browser: Browser) {
  const page = await browser.newPage();
  const locator = Object.getPrototypeOf(page.locator('body')) as Locator;
  await page.close();
  const { click, fill, press, pressSequentially } = locator;

  locator.click = async function (this: Locator, options = {}) {
    const isTouched = await this.page().evaluate(() => navigator.maxTouchPoints > 0);
    return isTouched ? this.tap(options) : click.call(this, options);
  };
  locator.fill = async function (this: Locator, text, options) {
    await this.click({ timeout: options?.timeout });
    await fill.call(this, text, options);
  };

  async function pressUnfocused(field: Locator, { timeout }: Options = {}) {
    const { isField, hasFocus } = await field.evaluate(describe, undefined, { timeout });
    if (isField && !hasFocus) await field.click({ timeout });
  }
  locator.press = async function (this: Locator, key, options) {
    await pressUnfocused(this, options);
    await press.call(this, key, options);
  };
  locator.pressSequentially = async function (this: Locator, text, options) {
    await pressUnfocused(this, options);
    await pressSequentially.call(this, text, options);
  };
}
