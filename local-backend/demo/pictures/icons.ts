import { icons } from '@iconify-json/fluent-emoji';

/** The inside of an icon's SVG on a field of 32 by 32. */
export function iconBody(name: string): string {
  const icon = icons.icons[name] ?? icons.icons.package;
  if (!icon) throw new Error(`There is no picture called ${name}`);
  return icon.body;
}
