import {
  button,
  clip,
  column,
  container,
  full,
  holder,
  looks,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
} from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../look/arena.ts';
import { captionButton, closeButton, roundButton } from '../look/buttons.ts';
import { tab } from '../look/controls.ts';
import { halo, spinner } from '../look/parts.ts';
import { arriving, tool } from '../look/popups.ts';
import { themes, well } from '../look/theme.ts';

const part = (name: string, root: SourceNode) => scene(`FeatureToolkit/InfoPagesV2/scene${name}.object`, root);
const theme = themes.royal;

const body = column(
  { size: full, gap: 12 },
  row({ id: 'tabs', size: ['100%', 58], gap: 10 }),
  holder('pages', { size: full }),
  row({ id: 'dots', size: ['100%', 32], gap: 6 }),
);
const videoButton = captionButton('videoBtn', 'kit_video', { colour: 'gold', at: 'bottom right', y: 40, size: [170, 60] });
const upright = { size: [660, 980] } as const;

const themed = container(
  { id: 'infoPages', size: [1040, 590], y: 18, fit: 0.94, upright, states: arriving('ribbon', 'content') },
  themedFrame(theme),
  container({ id: 'content', margin: [24, 66, 24, 18] }, body, videoButton),
  themedRibbon(theme, '', { at: 'top', y: -44, size: [560, 88] }),
  closeButton(),
);
const plain = tool({ id: 'infoPages', size: [1000, 600], upright, title: '', icon: 'help', close: 'closeBtn' }, body, videoButton);

const rule = well(
  { size: full },
  container(
    { at: 'top', y: 24, size: [220, '46%'], upright: { at: 'left', x: 38, y: 8, size: [142, 142] } },
    halo(330, '#ffffff', { alpha: 0.45 }),
    holder('ruleIcon'),
  ),
  text('', 'body', {
    id: 'ruleTxt',
    at: 'bottom',
    size: ['100%', '46%'],
    margin: [16, 0, 16, 12],
    upright: { size: full, margin: [194, 12, 26, 12] },
    wrap: true,
    fontSize: 26,
  }),
  container({ at: 'top left', x: 8, y: 8, size: [48, 48] }, sprite('kit/medal-gold', { size: full }), text('', 'label', { id: 'stepTxt' })),
);

const dot = (tint: string, size: number) =>
  container({}, sprite('kit/disc', { size: [size + 6, size + 6], tint: '#2b0a3d' }), sprite('kit/disc', { size: [size, size], tint }));

const arrow = (id: string, side: 'left' | 'right') =>
  roundButton(id, `arrow-${side}`, { colour: 'blue', at: side, x: side === 'left' ? -52 : 52, size: 64 });
const carousel = container(
  {},
  holder('bgHolder'),
  container({ id: 'swipeZone' }),
  clip({ margin: [16, 0, 16, 0] }, holder('leftHolder'), holder('centerHolder'), holder('rightHolder')),
  arrow('previousBtn', 'left'),
  arrow('nextBtn', 'right'),
);

export default [
  part('InfoPages@', themed),
  scene('FeatureInfo/sceneFeatureInfo@.object', plain),
  part('Page', holder('bgHolder', { margin: 2 })),
  part('Tab', tab(themes.night, { id: 'tabBtn', caption: '' })),
  part('Dot', button('dotBtn', { size: [36, 32] }, looks({ id: 'dot' }, { off: dot('#b4a0dc', 12), on: dot('#ffd84a', 20) }))),
  part(
    'Banner',
    container(
      {},
      looks({ id: 'bannerAppearance' }, { Loading: spinner(), Static: container({}), Missing: sprite('ui/cloud') }),
      holder('placeHolder2'),
    ),
  ),
  part('RuleHolder', row({ id: 'ruleHolder', size: full, gap: 14, upright: { flow: 'down' } })),
  part('Rule', rule),
  scene('FeatureToolkit/Carousel/sceneCarousel.object', carousel),
];
