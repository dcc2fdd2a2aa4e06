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
/** What each step points at. */
const pointsAt = ['albumNameTxt', 'evolutionProgress', 'albumRewardTxt', 'placeSetsItem', 'packsBtn', 'timerChip', undefined] as const;

/** Whoever has filled an album without ever looking at it in the gallery needs no other introduction than this one. */
export async function isNewsInGallery(host: Host, info: AlbumInfo): Promise<boolean> {
  const isFull = info.isSupportedSecondMilestone && (await loadAlbum(host, info.id, info.iteration)).isFirstMilestoneCompleted;
  return isFull && (await albumTutorial(host, info).hasTutorial());
}

type AlbumTutorialType = 'InAlbum' | 'OnlyInGallery';
/** It always begins with its first step. Shown in the gallery, it takes the place of the album's own tutorial. */
export async function fusionAlbumTutorial(host: Host, info: AlbumInfo, tutorialType: AlbumTutorialType): Promise<void> {
  if (tutorialType === 'OnlyInGallery') host.start(() => albumTutorial(host, info).processStep(1));
  resetTutorial(host, fusionAlbum);
  if (!(await checkTutorial(host, fusionAlbum, 'Local', pointsAt.length))) return;
  const steps = pointsAt.map((node, i) => ({
    stepIndex: i + 1,
    text: words(host, `fusion_tutorial_${i + 1}`),
    ...(node && { highlight: [node] }),
  }));
  await tutorial(host, fusionAlbum, 'Local', steps);
}

/** On the first page with a card on foil, and on the first where all of them are still plain. */
export async function fusionSetCardTutorial(host: Host, { cards }: CardSet): Promise<void> {
  if (!cards.some(({ shinyVersionInfo }) => shinyVersionInfo)) return;
  const name = cards.some(isShiny) ? 'fusion-set-card-foil' : 'fusion-set-card-plain';
  await tutorial(host, name, 'Remote', [{ text: words(host, name), highlight: ['cardsHolder'] }]);
}
