import { button, container, full, par, row, scene, type SourceNode, sprite, text, to, column } from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { floating, glint, halo, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, type Theme, well } from '../../../framework/look/theme.ts';
import { marble, medalPictures, token, velvet } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`HallOfFame/${name}.object`, root);

/** The machine, and what each of its medals asks for. */
export const medalRows: SourceNode = container(
  { margin: [24, 20, 24, 108] },
  container(
    { at: 'top left', size: [120, 96] },
    halo(170, marble.glow, { alpha: 0.6 }),
    sprite('machines/secret', { id: 'machineIcon', size: full, stretch: 'fit' }),
  ),
  text('', 'title', { id: 'titleTxt', at: 'top', size: ['100%', 56], margin: [132, 18, 40, 0], align: 'left', fontSize: 38 }),
  column(
    { at: 'bottom', size: ['100%', 'own'], gap: 8 },
    (['BRONZE', 'SILVER', 'GOLD'] as const).map((type, tier) =>
      well(
        { size: ['100%', 84] },
        sprite(medalPictures[type], { at: 'left', x: 10, size: [62, 62] }),
        text('', 'caption', { id: `tier${tier}Txt`, at: 'top', size: ['100%', 32], margin: [86, 9, 16, 0], align: 'left', fontSize: 21 }),
        progressBar(`tier${tier}Bar`, {
          at: 'bottom',
          size: ['100%', 28],
          margin: [86, 0, 16, 11],
          colour: 'gold',
          caption: text('', 'label-small', { id: `tier${tier}ProgressTxt`, fontSize: 19 }),
        }),
      ),
    ),
  ),
);

interface Scroll {
  readonly theme: Theme;
  readonly title: string;
  readonly size?: readonly [number, number];
  readonly hero: SourceNode;
}
/** A popup whose hero stands on the upper edge, like a cup on its shelf. */
const shelf = ({ theme, title, size = [620, 420], hero }: Scroll, ...children: SourceNode[]): SourceNode =>
  container(
    { size, y: 70, fit: 0.82, states: arriving('shelfHero', 'ribbon', 'shelfContent') },
    rays(1100, theme.glow, { y: -size[1] / 2, alpha: 0.5 }),
    themedFrame(theme),
    container({ id: 'shelfHero', at: 'top', y: -176, size: [240, 240] }, halo(420, theme.glow), hero, glint(70, { x: 80, y: -70 }, 2600)),
    themedRibbon(theme, title, { at: 'top', y: 34, size: [size[0] - 40, 84] }),
    container({ id: 'shelfContent', margin: [28, 124, 28, 26] }, children),
  );
const thing = (picture: string) => sprite(picture, { size: full, stretch: 'fit', ...floating(6) });
const gained = (id: string, icon: string) => withIcon(icon, 76, text('', 'amount', { id, fontSize: 66 }), { at: 'top', y: 6, fit: 1 });
const line = (key: string, id?: string) =>
  text(key, 'body', { ...(id && { id }), at: 'top', y: 92, size: ['100%', 60], wrap: true, fontSize: 24 });

const pastSeason = part(
  'Season/scenePastSeasonBonus@',
  shelf(
    { theme: marble, title: 'hallOfFame_pastTitle', hero: thing('ui/coins-5') },
    gained('amountTxt', 'ui/coin'),
    line('hallOfFame_pastLine'),
    captionButton('collectBtn', 'kit_collect', { at: 'bottom', size: [300, 82] }),
  ),
);

const starterKit = part(
  'Season/sceneStarterKit@',
  shelf(
    { theme: velvet, title: 'hallOfFame_starterTitle', size: [620, 470], hero: thing('HallOfFame/gift') },
    gained('tokensTxt', token),
    line('', 'yearsTxt'),
    container(
      { at: 'bottom', y: -98, size: [300, 46] },
      sprite('ui/field', { size: full }),
      withIcon(token, 34, text('0', 'label', { id: 'balanceTxt', fontSize: 28 })),
    ),
    captionButton('collectBtn', 'kit_collect', { at: 'bottom', size: [300, 82] }),
  ),
);

const reward = part(
  'Market/sceneReward@',
  shelf(
    { theme: velvet, title: 'hallOfFame_rewardTitle', hero: thing('HallOfFame/market') },
    row({ id: 'rewards', at: 'top', y: 4, size: ['own', 'own'], gap: 20, fit: 1 }),
    captionButton('okBtn', 'kit_collect', { at: 'bottom', size: [300, 82] }),
  ),
);

const choice = (confirm: string, cancel: string) => [
  captionButton('cancelBtn', cancel, { colour: 'blue', at: 'bottom left', size: ['48%', 76], fontSize: 27 }),
  captionButton('confirmBtn', confirm, { at: 'bottom right', size: ['48%', 76], fontSize: 27 }),
];

const checkItOut = part(
  'Widget/sceneCheckItOut@',
  shelf(
    {
      theme: marble,
      title: 'hallOfFame_goldTitle',
      hero: container(
        {},
        sprite(medalPictures.GOLD, { size: full, ...floating(5) }),
        sprite('machines/secret', { id: 'machineIcon', size: [150, 120], y: -4, stretch: 'fit' }),
      ),
    },
    gained('tokensTxt', token),
    line('hallOfFame_goldLine'),
    ...choice('hallOfFame_checkItOut', 'hallOfFame_keepSpinning'),
  ),
);

const smashAhead = part(
  'Widget/sceneSmashAhead@',
  shelf(
    { theme: velvet, title: 'hallOfFame_smashTitle', size: [620, 470], hero: thing('HallOfFame/smash') },
    gained('pointsTxt', token),
    line('hallOfFame_smashLine'),
    timerChip({ at: 'bottom', y: -90 }),
    ...choice('kit_go', 'hallOfFame_later'),
  ),
);

const medalWidget = part(
  'Widget/scenePopup',
  container(
    { size: [560, 560], fit: 0.92, states: arriving() },
    themedFrame(velvet),
    container({ margin: [0, 0, 0, 36] }, medalRows),
    text('', 'caption', { id: 'hintTxt', at: 'bottom', y: -104, size: ['90%', 30] }),
    container({ margin: [26, 0, 26, 22] }, choice('hallOfFame_checkItOut', 'hallOfFame_keepSpinning')),
  ),
);

const betHint = part(
  'Widget/sceneBetHint',
  button(
    'raiseBetBtn',
    { size: [230, 52] },
    container(
      {
        id: 'betHint',
        state: 'away',
        states: {
          away: [par(to({ alpha: 0 }, 160, 'in'), to({ y: 16 }, 160, 'in')), to({ visible: false })],
          here: [to({ visible: true }), par(to({ alpha: [0, 1] }, 160), to({ y: [16, 0] }, 300, 'spring'))],
        },
      },
      card(velvet, { edge: 'gold' }),
      sprite(medalPictures.GOLD, { at: 'left', x: 6, size: [40, 40] }),
      text('', 'label-small', { id: 'raiseBetTxt', size: full, margin: [50, 3, 10, 5] }),
    ),
  ),
);

export default [pastSeason, starterKit, reward, checkItOut, smashAhead, medalWidget, betHint];
