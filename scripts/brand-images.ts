import sharp from 'sharp';

/** How wide the build and the app need each drawing of assets/brand. Run by hand: npx tsx scripts/brand-images.ts */
const WIDTHS = {
  icon: 1024,
  'adaptive-icon': 1024,
  'monochrome-icon': 1024,
  'splash-icon': 1024,
  'notification-icon': 96,
  favicon: 48,
  watermark: 1531,
};

async function drawImages() {
  for (const [name, width] of Object.entries(WIDTHS)) {
    await sharp(`assets/brand/${name}.svg`)
      .resize({ width })
      .png({ compressionLevel: 9 })
      .toFile(`assets/images/${name}.png`);
  }
}

drawImages();
