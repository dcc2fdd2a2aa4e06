/*
 * Draws pale, edged and dark letters on one gold ground and checks that only the pale ones are
 * reported.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { palest } from './contrast.ts';

/** Three lines of letters, each in a third of the picture. */
const picture = sharp(
  Buffer.from(`<svg width="200" height="90"><rect width="200" height="90" fill="#ffc62e"/>
    <g font-family="sans-serif" font-weight="bold" font-size="24"><text x="10" y="24" fill="#ffe080">2,400,000</text>
    <text x="10" y="54" fill="#ffe080" stroke="#5c2c00" paint-order="stroke" stroke-width="4">2,400,000</text>
    <text x="10" y="84" fill="#40206c">2,400,000</text></g></svg>`),
).png();
/**
 * Shares of the picture, not pixels: in 200 by 90, place 1 starts at 8, 30 and is 30 high, so no
 * box reaches into the next line's letters.
 */
const line = (says: string, place: number) => ({ says, x: 0.04, y: place / 3, width: 0.66, height: 1 / 3 });

// Pale on gold comes to about 1.2, below the limit of 1.6. The edged line has the same fill, but
// its dark stroke counts as the darkest part.
test('gold on gold is named, unless an edge or a colour of its own sets it off', async () => {
  const words = [line('pale', 0), line('edged', 1), line('dark', 2)];
  await expect(palest(await picture.toBuffer(), words)).resolves.toEqual(['pale hardly differs from its ground.']);
});
