import { whenOnline } from '@/data/load-state';

const FIRST_PAUSE_MS = 2000;

/**
 * A browser asks for a font only once, and without that of the icons their buttons show an empty box.
 * It remembers which address has failed, so the next try takes another.
 */
export function fetchLostFonts() {
  if (process.env.EXPO_OS !== 'web') return;
  let pauseMs = FIRST_PAUSE_MS;

  async function fetchAgain(lost: readonly FontFace[]) {
    await new Promise((resolve) => setTimeout(resolve, pauseMs));
    pauseMs *= 2;
    await whenOnline();
    const sheet = document.getElementById('expo-generated-fonts')!;
    const isLost = (rule: string) =>
      lost.some(({ family }) => rule.includes(`"${family.replaceAll('"', '')}"`));
    sheet.textContent = sheet.textContent.replace(/@font-face{[^}]*/g, (rule) =>
      isLost(rule) ? rule.replace(/\.ttf(\?\d+)?/, `.ttf?${Date.now()}`) : rule,
    );
  }

  document.fonts.addEventListener('loadingerror', ({ fontfaces }) => void fetchAgain(fontfaces));
}
