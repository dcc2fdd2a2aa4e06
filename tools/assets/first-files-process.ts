import { picturesOf } from '../../local/external-machine/picture-files.ts';
import type { Answer } from './first-files.ts';
import { AssetSite } from './site.ts';

const site = new AssetSite();

/** The lobby also shows a picture of another server. On a fresh clone it is drawn here, where all drawings are loaded already. */
async function drawAhead(): Promise<void> {
  await site.catalogue;
  await picturesOf('outside', async (...wanted) => (await import('../../local/external-machine/pictures.ts')).drawPictures(...wanted));
}
drawAhead().catch(() => {}); // whoever asks for a file is told

async function answer({ id, path }: { readonly id: number; readonly path: string }): Promise<Answer> {
  try {
    return { id, file: await site.file(path) };
  } catch (error) {
    return { id, error: error as Error };
  }
}

process.on('message', async (message: Parameters<typeof answer>[0]) => process.send?.(await answer(message)));
process.channel?.ref(); // it stays until its parent ends it
