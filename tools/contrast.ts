import sharp, { type Sharp } from 'sharp';
import type { Words } from '../local/screens/workbench/crowding.ts';

/** Letters and ground differ by less than this: nobody finds them at a glance. By the formula of the web's guidelines, whose best is 21. */
const hidden = 1.6;
/** Thin letters cover so little of their box. What is rarer is a spark or a shadow. */
const rare = 0.04;

/** How much the brightest and the darkest part of a picture differ. */
async function contrastIn(picture: Sharp): Promise<number> {
  const { data, info } = await picture.removeAlpha().raw().toBuffer({ resolveWithObject: true });
  const linear = (byte: number) => (byte / 255) ** 2.2;
  const lights = Array.from({ length: info.width * info.height }, (_, place) => {
    const [red, green, blue] = data.subarray(place * 3, place * 3 + 3) as unknown as [number, number, number];
    return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue);
  }).toSorted((a, b) => a - b);
  const at = (share: number) => lights[Math.round((lights.length - 1) * share)]! + 0.05;
  return at(1 - rare) / at(rare);
}

/** Names the words that have the brightness of their ground. */
export async function palest(picture: Buffer, words: readonly Words[]): Promise<string[]> {
  const whole = sharp(picture);
  const { width, height } = await whole.metadata();
  const found = words.map(async ({ says, ...box }) => {
    const [left, top] = [Math.max(0, Math.floor(box.x * width)), Math.max(0, Math.floor(box.y * height))];
    const [wide, high] = [Math.min(width - left, Math.ceil(box.width * width)), Math.min(height - top, Math.ceil(box.height * height))];
    if (high < 10 || wide < high / 2) return []; // too small for either, or cut off
    const contrast = await contrastIn(whole.clone().extract({ left, top, width: wide, height: high }));
    return contrast < hidden ? [`${says} hardly differs from its ground.`] : [];
  });
  return (await Promise.all(found)).flat();
}
