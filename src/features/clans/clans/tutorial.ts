/** How clans are played, page by page. What is switched off for the player has no page. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, fetchAssets, holder, label, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type ClanEntryKind, clanFeatureEntries } from './entries.ts';

const dots = range(8);
const Tutorial = sceneView('Clans/Tutorial/sceneClanTutorial@.object', {
  swipeZone: holder('tutorialSwipe'),
  picture: picture('tutorialPicture', 'fit'),
  text: label('tutorialTxt'),
  previous: counted(button('previousBtn')),
  next: counted(button('nextBtn')),
  ...(Object.fromEntries(dots.map((i) => [`dot${i}`, states(`dot${i}`, 'off', 'on')])) as {}),
});

interface Page {
  readonly picture: string;
  readonly text: string;
  /** Where this is no part of the player's clans, there is no such page. */
  readonly needs?: ClanEntryKind;
}
const pages: readonly Page[] = [
  { picture: 'Clans/Navigation/MYCLAN', text: 'clans_rule_join' },
  { picture: 'ui/trophy', text: 'clans_rule_points' },
  { picture: 'ui/chest', text: 'clans_rule_chest' },
  { picture: 'Clans/Challenges/peak', text: 'clans_rule_challenge', needs: 'CHALLENGES' },
  { picture: 'ClansTournaments/Arena/cup', text: 'clans_rule_tournament', needs: 'TOURNAMENTS' },
  { picture: 'ui/cards', text: 'clans_rule_trade', needs: 'TRADE' },
  { picture: 'Clans/Navigation/captain', text: 'clans_rule_captain' },
];

export async function tutorialPage(host: Host, into: SceneNode): Promise<void> {
  await fetchAssets(host, 'clan_tutorial');
  const view = await build(host, Tutorial, into);
  const kinds = new Set(clanFeatureEntries(host).map(({ kind }) => kind));
  const shown = pages.filter(({ needs }) => !needs || kinds.has(needs)).slice(0, dots.length);
  const nodes = view as unknown as Readonly<Record<string, SceneNode>>;
  for (const i of dots) nodes[`dot${i}`]!.hidden = i >= shown.length;

  const index = new Observable(0);
  index.watch(host, (now) => {
    view.picture.picture = shown[now]!.picture;
    view.text.text = words(host, shown[now]!.text);
    view.previous.visible = now > 0;
    view.next.visible = now < shown.length - 1;
    for (const i of dots) nodes[`dot${i}`]!.state = i === now ? 'on' : 'off';
  });
  const turn = (by: number) => void (index.value = clamp(index.value + by, 0, shown.length - 1));
  host.on(view.swipeZone.swiped, (direction) => turn(direction === 'left' ? 1 : direction === 'right' ? -1 : 0));
  host.on(view.previous.tapped, () => turn(-1));
  host.on(view.next.tapped, () => turn(1));
}
