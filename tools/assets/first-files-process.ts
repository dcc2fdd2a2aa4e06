import type { Answer } from './first-files.ts';
import { AssetSite } from './site.ts';

const site = new AssetSite();
site.catalogue.catch(() => {}); // whoever asks for a file is told

async function answer({ id, path }: { readonly id: number; readonly path: string }): Promise<Answer> {
  try {
    return { id, file: await site.file(path) };
  } catch (error) {
    return { id, error: error as Error };
  }
}

process.on('message', async (message: Parameters<typeof answer>[0]) => process.send?.(await answer(message)));
process.channel?.ref(); // it stays until its parent ends it
