/** Pictures and a film that explain one album. The server remembers who has seen them. */

import { hasFlag, IObservableViewContext } from '../../../framework/feature.ts';
import { themes } from '../../../framework/look/theme.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { InfoPages, pagesOfAsset } from '../../../framework/toolkit/info-pages.ts';
import { resolveTutorialService } from '../../../framework/tutorial/progress.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import { int, or } from '../../../runtime/record.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { type AlbumInfo, isFirstGeneration } from './album.ts';
import { folderOfImages, withCacheId } from './images.ts';
import { showRules } from './rules.ts';

const log = logger('ShowTutorialCommand', Category.FEATURE);

type Explained = Pick<AlbumInfo, 'id' | 'iteration'>;

const Oldest = config({ COLLECTIBLES_MINIMUM_SUPPORTED_ALBUM_WITH_ITERATIONS: or(int, 50) });
/** Under this name the server knows the tutorial. From one album on, each round has its own. */
export const resolveTutorialType = (host: Host, { id, iteration }: Explained): string =>
  id >= host.get(Oldest).COLLECTIBLES_MINIMUM_SUPPORTED_ALBUM_WITH_ITERATIONS
    ? `collectiblesAlbum_${id}_${iteration}`
    : `collectiblesAlbum${id}`;

const pageCount = 3;
/** The addresses of an album's pages, where the operators keep them. Players who are new to albums have pages of their own. */
export function tutorialUrls(host: Host, albumId: number, count = pageCount): string[] {
  const folder = hasFlag(host, segments.COLLECTIBLESFTUE) ? '/tutorial_ftue' : '/tutorial';
  return range(count).map((i) => withCacheId(host, `${folderOfImages(host)}${folder}/tutorialPage0${i + 1}_${albumId}.png`));
}

interface Pages {
  readonly pages: readonly string[];
  readonly videoUrl: string;
}
export async function loadTutorial(host: Host, { id }: Pick<Explained, 'id'>): Promise<Pages> {
  const assetId = `AlbumTutorial_${id}`;
  const [asset, drawn] = await Promise.all([host.ask(dynamicAsset(assetId)), pagesOfAsset(host, { assetId })]);
  const [videoUrl = ''] = asset?.namesOf('VIDEO').flatMap((name) => asset.media(name) ?? []) ?? [];
  return { pages: drawn.length > 0 ? drawn : folderOfImages(host) ? tutorialUrls(host, id) : [], videoUrl };
}

async function play(host: Host, album: Pick<Explained, 'id'>): Promise<void> {
  const loaded = await covered(host, (me) => loadTutorial(me, album));
  if (!loaded) return;
  const { pages, videoUrl } = loaded;
  if (pages.length === 0) return showRules(host, { startGroup: isFirstGeneration(album.id) ? 1 : 0 });
  await host.show(InfoPages, {
    title: words(host, 'rules_title'),
    theme: themes.night,
    tabs: [{ pages }],
    ...(videoUrl && { video: { regularUrl: videoUrl } }),
  });
}

const running = perSession(() => ({ last: undefined as Host | undefined }));
/** A newer one takes the place of one that still runs. */
export async function showTutorial(host: Host, album: Pick<Explained, 'id'>): Promise<void> {
  if (!host.get(IObservableViewContext).viewContext?.isAlive) return log.warn('ViewContext is null or dead!');
  const holder = host.get(running);
  holder.last?.end();
  await host.run((me) => play((holder.last = me), album));
}

/** Once for each album: before the player sees it for the first time. */
export async function offerTutorial(host: Host, album: Explained): Promise<void> {
  const tutorial = resolveTutorialService(host, resolveTutorialType(host, album), 'Remote', 1);
  if (!(await tutorial.hasTutorial())) return;
  await showTutorial(host, album);
  await tutorial.processStep(1);
}
