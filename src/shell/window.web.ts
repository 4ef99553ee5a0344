import { Colors, Motion } from '@/ui/tokens';

import type { WindowLook } from './window';

/** The splash is part of public/index.html and stays until it is removed. */
export const keepSplash = () => {};

export function hideSplash() {
  const splash = document.getElementById('splash');
  if (!splash || splash.inert) return;
  splash.inert = true;
  const duration = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : Motion.quick;
  splash.animate({ opacity: 0 }, { duration, fill: 'forwards' }).onfinish = () => splash.remove();
}

const barColor = Object.assign(document.createElement('meta'), { name: 'theme-color' });

/** Scroll bars, the browser's own bar and the screen reader's voice follow the app. */
export function dressWindow({ scheme, language }: WindowLook) {
  document.documentElement.dataset.theme = scheme;
  document.documentElement.lang = language;
  barColor.content = Colors[scheme].background;
  document.head.append(barColor);
}

/** The browser's tab and history tell the screens apart. */
export function nameWindow(title: string | undefined) {
  document.title = title ? `${title} · Brivola` : 'Brivola';
}
