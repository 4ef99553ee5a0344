import fs from 'node:fs';

/** One for every screen that ships, such as "/listing/[id]/edit". */
export const ROUTES = fs
  .readdirSync('src/screens', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx') && !/_layout|\(workbench\)/.test(file))
  .map((file) => `/${file.replace(/\(\w+\)\/|\/?index\.tsx$|\.tsx$|\+/g, '')}`)
  .sort();
