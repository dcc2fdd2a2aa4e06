/** A full album has a second aim: its cards on foil. This tells the player so, step by step. */

import { checkTutorial, resetTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { CardSet } from './album.ts';
import { isShiny } from './card-view.ts';

const fusionAlbum = 'fusion-album-main-local';
/** What each step points at. */
const pointsAt = ['albumNameTxt', 'evolutionProgress', 'albumRewardTxt', 'placeSetsItem', 'packsBtn', 'timerChip', undefined] as const;

/** It always begins with its first step. */
export async function fusionAlbumTutorial(host: Host): Promise<void> {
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
