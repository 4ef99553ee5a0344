import { AxeBuilder } from '@axe-core/playwright';
import { expect, type Page, type Request } from '@playwright/test';

import { es } from '../../src/ui/i18n/es';

const FAMILIES = [...new Set(Object.keys(es).map((key) => key.split('.')[0]))];

/** A key in place of its text, or a hole in one. */
const RAW_TEXT = new RegExp(
  `\\b(${FAMILIES.join('|')})\\.[a-z]\\w+|\\{\\{|\\b(undefined|null|NaN|Invalid Date)\\b|\\[object `,
);

const WAY_ONWARD = /^(Volver|Cerrar|Inicio|Ir al inicio|Brivola)$/;

/** The sell button stands among the tabs, though it opens a page and selects none. */
const isSellButton = ({ html }: { html: string }) => html.includes('aria-label="Publicar"');

/** Texts and controls that the window cuts off, other than in a row that scrolls sideways. */
const stickingOut = (page: Page) =>
  page.evaluate(() => {
    function isInRail(element: Element | null): boolean {
      if (!element) return false;
      return (
        /auto|scroll/.test(getComputedStyle(element).overflowX) || isInRail(element.parentElement)
      );
    }
    const cut = Array.from(document.querySelectorAll('[dir=auto], button, input, textarea')).filter(
      (element) => {
        const { left, right } = element.getBoundingClientRect();
        const isOut = left < -1 || right > innerWidth + 1;
        return isOut && !element.closest('[aria-hidden=true]') && !isInRail(element);
      },
    );
    const names = cut.map(({ ariaLabel, textContent }) => ariaLabel ?? textContent);
    return document.documentElement.scrollWidth > innerWidth ? ['the page', ...names] : names;
  });

async function accessibilityFaults(page: Page) {
  const { violations } = await new AxeBuilder({ page })
    .setLegacyMode()
    .options({ resultTypes: ['violations'] })
    // The palettes are the brand's.
    .disableRules('color-contrast')
    .analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map((node) => ({ id, ...node })))
    .filter(({ id, any }) => {
      const strays = any.flatMap(({ relatedNodes = [] }) => relatedNodes);
      return !(
        id === 'aria-required-children' &&
        strays.length === 1 &&
        strays.every(isSellButton)
      );
    })
    .map(({ id, html }) => `${id}: ${html.replace(/ (class|style)="[^"]*"/g, '').slice(0, 200)}`);
}

/** What is fading out keeps its old place for a moment after the window has narrowed. */
async function cutOff(page: Page) {
  await expect
    .poll(() => stickingOut(page), { timeout: 3000 })
    .toEqual([])
    .catch(() => {});
  return stickingOut(page);
}

async function hasWayOnward(page: Page) {
  const [button, tab, link] = (['button', 'tab', 'link'] as const).map((role) =>
    page.getByRole(role, { name: WAY_ONWARD }),
  );
  const clicked = button!.or(tab!).or(link!).first().click({ trial: true, timeout: 10_000 });
  return clicked.then(
    () => true,
    () => false,
  );
}

/** Call before the page loads. */
export function inspectorOf(page: Page) {
  const errors: string[] = [];
  const running = new Set<Request>();
  page.on('pageerror', ({ message }) => errors.push(`page error: ${message}`));
  page.on('request', (request) => {
    if (request.isNavigationRequest()) running.clear();
    else if (request.resourceType() !== 'image') running.add(request);
  });
  page.on('requestfinished', (request) => running.delete(request));
  page.on('requestfailed', (request) => running.delete(request));

  async function isAtRest() {
    const isLoading = await page.evaluate(async () => {
      for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
      const signs = document.querySelectorAll('#splash, [aria-label="Cargando…"]');
      return Array.from(signs).some((sign) => {
        const { left, width } = sign.getBoundingClientRect();
        return width > 0 && left >= 0 && left < innerWidth;
      });
    });
    return !isLoading && running.size === 0;
  }

  const settled = () =>
    expect
      .poll(async () => (await isAtRest()) && isAtRest(), { intervals: [50], timeout: 30_000 })
      .toBe(true);

  /** All that is wrong with the screen on show. */
  async function faults() {
    const title = await page.title();
    const words = await page.evaluate(() => {
      const labelled = Array.from(document.querySelectorAll('[aria-label]'));
      return [document.body.innerText, ...labelled.map(({ ariaLabel }) => ariaLabel)].join('\n');
    });
    const raw = RAW_TEXT.exec(`${title}\n${words}`);
    return [
      ...errors.splice(0),
      /Algo salió mal/.test(words) && 'tells of an error',
      raw && `raw text: ${raw[0]}`,
      !/.+ · Brivola$/.test(title) && 'no title of its own',
      !(await hasWayOnward(page)) && 'no way onward',
      ...(await cutOff(page)).map((name) => `wider than the window: ${name}`),
      ...(await accessibilityFaults(page)),
    ].filter(Boolean);
  }

  return { settled, faults };
}
