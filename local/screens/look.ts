import { loadTexts } from '../../src/app/texts.ts';
import { openGame } from '../../src/engine/game/open-game.ts';
import type { SceneNode } from '../../src/engine/nodes/node.ts';
import { TextNode } from '../../src/engine/text/text-node.ts';

/**
 * Shows any scene by its path: `/?screen=look&scene=Lobby/scene@.object`. Several lie on top of each other.
 *
 *   state=show                              enters a state; `show` unless said
 *   text.titleTxt=HELLO                     fills a text
 *   in.games=MachineBadges/sceneIcon@.object*12   puts other scenes into a node
 *   open=symbols,themes/585               opens packages whose pictures the scenes use
 *   lang=de                                 translates
 */
const wanted = new URLSearchParams(location.search);
const canvas = document.createElement('canvas');
document.body.append(canvas);
const game = await openGame(canvas);
const texts = await loadTexts(wanted.get('lang') ?? 'en');
game.content.translate = (key) => texts[key] ?? key;
for (const id of wanted.get('open')?.split(',') ?? []) await game.content.open(id);

async function show(path: string, into: SceneNode): Promise<void> {
  const scene = await game.content.scene(path);
  into.add(scene);
  const state = wanted.get('state') ?? 'show';
  if (scene.states?.has(state)) scene.state = state;
}

for (const path of wanted.getAll('scene')) await show(path, game.screen);
for (const [name, value] of wanted) {
  const [what, id = ''] = name.split('.');
  if (what === 'text') game.screen.findAs(TextNode, id)!.text = value;
  if (what !== 'in') continue;
  const [path = '', times = '1'] = value.split('*');
  for (let i = 0; i < Number(times); i++) await show(path, game.screen.find(id)!);
}
document.title = 'Look'; // the scenes are there
