/** A full album has a second aim: its cards on foil. This tells the player so, step by step. */

import { checkTutorial, resetTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { albumTutorial } from './album-tutorial.ts';
import type { AlbumInfo, CardSet } from './album.ts';
import { isShiny } from './card-view.ts';
import { loadAlbum } from './store.ts';

const fusionAlbum = 'fusion-album-main-local';

/** Whoever has filled an album without ever looking at it in the gallery needs no other introduction than this one. */
export async function isNewsInGallery(host: Host, info: AlbumInfo): Promise<boolean> {
  const isFull = info.isSupportedSecondMilestone && (await loadAlbum(host, info.id, info.iteration)).isFirstMilestoneCompleted;
  return isFull && (await albumTutorial(host, info).hasTutorial());
}

type AlbumTutorialType = 'InAlbum' | 'OnlyInGallery';
/** By where it is shown: the words of its steps, and what each of them points at. */
const tours = {
  InAlbum: {
    text: 'fusion_tutorial',
    pointsAt: ['albumNameTxt', 'evolutionProgress', 'albumRewardTxt', 'placeSetsItem', 'packsBtn', 'timerChip', undefined],
  },
  OnlyInGallery: {
    text: 'fusion_gallery',
    pointsAt: ['albumsHolder', 'albumsHolder', 'prize', 'featuresPlace', 'ribbonPlace', 'albumsHolder', undefined],
  },
} as const;
/** It always begins with its first step. Shown in the gallery, it takes the place of the album's own tutorial. */
export async function fusionAlbumTutorial(host: Host, info: AlbumInfo, tutorialType: AlbumTutorialType): Promise<void> {
  if (tutorialType === 'OnlyInGallery') host.start(() => albumTutorial(host, info).processStep(1));
  resetTutorial(host, fusionAlbum);
  const { text, pointsAt } = tours[tutorialType];
  if (!(await checkTutorial(host, fusionAlbum, 'Local', pointsAt.length))) return;
  const steps = pointsAt.map((node, i) => ({
    stepIndex: i + 1,
    text: words(host, `${text}_${i + 1}`),
    ...(node && { highlight: [node] }),
  }));
  await tutorial(host, fusionAlbum, 'Local', steps);
}

/** On the first page with a card on foil, and on the first where all of them are still plain. */
export async function fusionSetCardTutorial(host: Host, { cards }: CardSet): Promise<void> {
  if (!cards.some(({ comesOnFoil }) => comesOnFoil)) return;
  const name = cards.some(isShiny) ? 'fusion-set-card-foil' : 'fusion-set-card-plain';
  await tutorial(host, name, 'Remote', [{ text: words(host, name), highlight: ['cardsHolder'] }]);
}
