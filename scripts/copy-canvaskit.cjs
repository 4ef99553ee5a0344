// Puts the photo editor's drawing engine where the browser fetches it.
const fs = require('node:fs');
const path = require('node:path');

const folder = path.join(__dirname, '..', 'public');
fs.mkdirSync(folder, { recursive: true });
fs.copyFileSync(
  require.resolve('canvaskit-wasm/bin/full/canvaskit.wasm'),
  path.join(folder, 'canvaskit.wasm'),
);
