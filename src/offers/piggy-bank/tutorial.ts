import type { SceneNode } from '../../engine/nodes/node.ts';
import { popup } from '../../framework/popups/popup.ts';
import { button, closes, label, type Part, picture, states } from '../../framework/views/view.ts';
import { optionalAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { clamp } from '../../runtime/numbers.ts';
import { Observable } from '../../runtime/observable.ts';
import { plural, words } from '../../runtime/words.ts';
import { piggyBank } from './bank.ts';
import { mainAssetId, maximumSupportedDotsCount, PiggyNotes } from './settings.ts';

type Digit = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7;

interface Page {
  readonly picture: string;
  /** A text, or its key. */
  readonly text: string;
}

const places = Array.from({ length: maximumSupportedDotsCount }, (_, place) => place as Digit);
const dotParts = Object.fromEntries(
  places.flatMap((place) => [
    [`dot${place}`, button(`dotItem${place}`)],
    [`mark${place}`, states(`dotItem${place}dotItem`, 'off', 'on')],
  ]),
) as Record<`${'dot' | 'mark'}${Digit}`, Part<SceneNode>>;

const Tutorial = popup(
  'Piggy/Tutorial/sceneTutorial@.object',
  {
    ...dotParts,
    content: picture('contentHolder', 'fit'),
    text: label('pageTxt'),
    back: button('arrowBackBtn'),
    next: button('arrowNextBtn'),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, pages: readonly Page[], host) => {
    const piggies = plural(host, 'piggy_{0}', host.get(piggyBank).value.piggies.length);
    const page = new Observable(0);
    const turn = (by: number) => void (page.value = clamp(page.value + by, 0, pages.length - 1));
    host.on(view.back.tapped, () => turn(-1));
    host.on(view.next.tapped, () => turn(1));
    host.on(view.content.node.swiped, (direction) => turn(direction === 'left' ? 1 : direction === 'right' ? -1 : 0));
    for (const place of places) {
      view[`dot${place}`].hidden = place >= pages.length;
      host.on(view[`dot${place}`].tapped, () => void (page.value = place));
    }
    page.watch(host, (now) => {
      view.content.picture = pages[now]!.picture;
      view.text.text = words(host, pages[now]!.text, piggies);
      view.back.visible = now > 0;
      view.next.visible = now < pages.length - 1;
      for (const place of places) view[`mark${place}`].state = place === now ? 'on' : 'off';
    });
  },
);

const ownPages = ['spin', 'fill', 'break'].map((name) => ({ picture: `Piggy/Tutorial/${name}`, text: `piggy_tutorial_${name}` }));

/** Operators may have pages of their own. */
export async function showTutorial(host: Host): Promise<void> {
  const asset = await optionalAsset(host, mainAssetId);
  const theirs = places.flatMap((place) => {
    const picture = asset?.media(`tutorial_image_${place}`);
    return picture ? { picture, text: asset?.text(`tutorial_text_${place}`) ?? '' } : [];
  });
  await host.show(Tutorial, theirs.length > 0 ? theirs : ownPages);
}

export async function showTutorialOnce(host: Host): Promise<void> {
  if (host.get(PiggyNotes).HasSeenPiggyTutorial) return;
  await showTutorial(host);
  host.get(PiggyNotes).HasSeenPiggyTutorial = true;
}
