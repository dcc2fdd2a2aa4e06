/** Draws pictures in a process of its own: `draw.ts <set> <folder>`. */
import type { PictureSet } from './picture-files.ts';
import { drawPictures } from './pictures.ts';

await drawPictures(...(process.argv.slice(2) as [PictureSet, string]));
