import {
  button,
  type Child,
  clip,
  column,
  container,
  full,
  fullAt,
  holder,
  list,
  on,
  par,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../../engine/scenes/source.ts';
import { arena } from '../../../../framework/look/arena.ts';
import { captionButton } from '../../../../framework/look/buttons.ts';
import { showingOnly } from '../../../../framework/look/controls.ts';
import { badge, floating, halo, progressBar, rays, sideBar } from '../../../../framework/look/parts.ts';
import { card, golden, type Theme, well } from '../../../../framework/look/theme.ts';
import { danceFloor, pill, skuView } from '../scenery.ts';
import { disco, neon, velvet } from '../theme.ts';

/** In the state `Up` it can be tapped, in `Active` its page is open. */
const tabButton = (id: 'podsBtn' | 'megaPassBtn', caption: string, icon: string, state: 'Up' | 'Active'): SourceNode =>
  button(
    id,
    { size: ['100%', 62], state, states: showingOnly({ Up: [`${id}Up`], Active: [`${id}Active`] }) },
    card({ ...disco, light: disco.dark }, { id: `${id}Up`, alpha: 0.9 }),
    card(golden, { id: `${id}Active`, edge: 'gold' }),
    sprite(icon, { at: 'left', x: 12, size: [48, 48] }),
    text(caption, 'label', { size: full, margin: [66, 4, 12, 6], fontSize: 26 }),
    badge(`${id}Badge`, '1', { at: 'top right', x: 6, y: -10, hidden: true }),
  );

const side: Child = column(
  { size: full, gap: 10 },
  tabButton('podsBtn', 'party_pods', 'VuzuRorOvaze/InMachineIndication/pod-pink', 'Active'),
  tabButton('megaPassBtn', 'party_pass', 'VuzuRorOvaze/pass', 'Up'),
  container(
    { size: ['100%', 60] },
    text('party_points', 'label-small', { at: 'top', size: ['100%', 22], fontSize: 22 }),
    progressBar('passProgress', {
      at: 'bottom',
      size: ['96%', 34],
      colour: 'gold',
      caption: text('', 'label-small', { id: 'passProgressTxt' }),
    }),
  ),
);

const fade = (leaving: string, coming: string) => [visible(leaving, false), on(coming, to({ visible: true }), to({ alpha: [0, 1] }, 220))];

/** The pass is empty-handed until it is bought: its lock and price go then. */
const passPage: Child = [
  container(
    {
      id: 'passStates',
      size: ['100%', 72],
      upright: { size: ['100%', '100%'], minSize: [0, 150] },
      state: 'Free',
      states: showingOnly({ Free: ['getPass'], MegaPass: ['passIsYours'] }),
    },
    card(velvet, { edge: 'gold' }),
    clip({ margin: 8, gone: true, upright: { gone: false } }, rays(900, disco.glow, { x: -150, alpha: 0.4 })),
    container(
      { size: full, upright: { size: [600, 300], fit: 1 } },
      sprite('VuzuRorOvaze/pass', { at: 'left', x: 14, size: [64, 64], upright: { x: 8, size: [280, 280] } }),
      text('party_passBrings', 'body', {
        size: full,
        margin: [92, 6, 236, 8],
        wrap: true,
        fontSize: 21,
        upright: { x: 144, y: -56, size: [156, 84], margin: 0, scale: 1.85 },
      }),
      container(
        { id: 'getPass' },
        captionButton('getPassBtn', 'party_getPass', {
          at: 'right',
          x: -18,
          size: [200, 50],
          colour: 'green',
          fontSize: 24,
          upright: { at: 'middle', x: 144, y: 78, scale: 1.42 },
        }),
      ),
      container(
        { id: 'passIsYours' },
        text('party_passIsYours', 'label', {
          at: 'right',
          x: -16,
          size: [206, 50],
          fontSize: 25,
          upright: { at: 'middle', x: 144, y: 78, size: [146, 50], scale: 2 },
        }),
      ),
    ),
  ),
  well(
    { size: ['100%', '100%'], upright: { size: ['100%', 596] } },
    list('passTable', {
      flow: 'right',
      size: full,
      margin: [8, 6, 8, 12],
      padding: 4,
      upright: fullAt(1.35),
    }),
    sideBar('passTable', { at: 'bottom', y: -2, size: ['94%', 6] }),
  ),
];

const digits = (id: string, width: number) => text('', 'label', { id, size: [width, 36], fontSize: 27 });
const states = {
  Default: ['nothing'],
  Empty: ['placeholder'],
  Locked: ['slotLock'],
  ReadyToActivate: ['podHolder', 'rewards', 'activateBtn'],
  Waiting: ['podHolder', 'rewards', 'duration'],
  InProgress: ['podHolder', 'rewards', 'time'],
  ReadyToCollect: ['podHolder', 'rewards', 'collectBtn', 'readyLight'],
};
const ground = (id: string, theme: Theme) => card(theme, { id, edge: 'gold' });
const slot = container(
  { size: [186, 428], upright: { size: [304, '100%'] } },
  container(
    {
      id: 'slotBackground',
      state: 'Empty',
      states: showingOnly({
        Empty: ['ground-none'],
        BLUE: ['ground-blue'],
        PINK: ['ground-pink'],
        GOLD: ['ground-gold'],
        ULTRA: ['ground-ultra'],
      }),
    },
    card({ ...disco, light: '#54209c', dark: '#1c0850' }, { id: 'ground-none', alpha: 0.94 }), // the dance floor is too lively for words
    ground('ground-blue', neon),
    ground('ground-pink', { ...disco, dark: '#7c0c6c' }),
    ground('ground-gold', velvet),
    ground('ground-ultra', { ...disco, light: '#a85cf8', dark: '#3c0c98' }),
    holder('dynamicBackground'),
  ),
  container(
    { id: 'chestSlotArena', state: 'Default', states: showingOnly(states) },
    container({ id: 'nothing' }),
    container({ id: 'readyLight' }, halo(290, disco.glow, { y: -46 })),
    text('', 'label-small', { id: 'podTxt', at: 'top', y: 10, size: ['92%', 30], fontSize: 22 }),
    container(
      { id: 'placeholder' },
      halo(290, disco.light, { y: -46, alpha: 0.7, upright: { scale: 1.5 } }),
      container(
        { margin: [0, 30, 0, 122], upright: { margin: [20, 20, 20, 130] } },
        sprite('VuzuRorOvaze/InMachineIndication/pod-blue', { size: [172, 172], alpha: 0.75, upright: { size: [250, 250], fit: 1 } }),
      ),
      text('party_emptySlot', 'label', {
        at: 'bottom',
        y: -26,
        size: ['86%', 84],
        wrap: true,
        fontSize: 27,
        upright: { size: ['72%', 84], scale: 1.2 },
      }),
    ),
    container(
      { id: 'slotLock' },
      sprite('ui/lock', { y: -30, size: [120, 120], upright: { size: [170, 170] } }),
      text('party_lockedSlot', 'caption', { at: 'bottom', y: -26, size: ['86%', 76], wrap: true, fontSize: 22 }),
    ),
    container(
      { id: 'podHolder', at: 'top', y: 62, size: [178, 178], upright: { y: 0, size: full, margin: [20, 44, 20, 152] } },
      holder('pod', floating(4)),
    ),
    row({ id: 'rewards', at: 'bottom', y: -108, size: ['own', 58], gap: 6, fit: 0.94 }),
    container(
      { id: 'time', at: 'bottom', y: -58, size: [136, 40] },
      pill(row({ gap: 2 }, digits('hoursTxt', 44), digits('colonTxt', 10), digits('minutesTxt', 44)), { size: full }),
    ),
    container(
      { id: 'duration', at: 'bottom', y: -58, size: [136, 40] },
      pill(text('', 'label', { id: 'durationTxt', size: full, margin: 4, fontSize: 25 }), { size: full }),
    ),
    captionButton('activateBtn', 'party_start', { at: 'bottom', y: -14, size: [160, 62], colour: 'blue', fontSize: 27 }),
    captionButton('collectBtn', 'party_open', { at: 'bottom', y: -14, size: [160, 62], fontSize: 29 }),
  ),
  container(
    {
      id: 'buyButton',
      at: 'bottom',
      y: -8,
      size: [160, 46],
      hidden: true,
      state: 'regular',
      states: showingOnly({ regular: ['regularPrice'], priceCut: ['cutPrice'] }),
    },
    container({ id: 'regularPrice' }, captionButton('collectWithGemsBtn', '', { size: [160, 46], textId: 'gemsTxt', fontSize: 24 })),
    container({ id: 'cutPrice' }, captionButton('gemsPriceCutBtn', '', { size: [160, 46], textId: 'gemsCutTxt', fontSize: 22 })),
  ),
);

export default [
  scene(
    'VuzuRorOvaze/Arena/sceneVuzuRorOvazeArena@.object',
    arena(
      { theme: disco, title: 'party_title', hero: 'VuzuRorOvaze/hero', side, backdrop: danceFloor },
      container(
        {
          id: 'vuzuRorOvazeArena',
          state: 'Pods',
          states: {
            Pods: fade('passPage', 'podsPage'),
            Hide: par(on('podsPage', to({ alpha: 0 }, 180, 'in')), wait(200)),
            Pass: fade('podsPage', 'passPage'),
          },
        },
        column(
          { id: 'podsPage', size: full, gap: 10 },
          container({
            id: 'slots',
            flow: 'down',
            columns: 4,
            gap: 8,
            size: ['own', 'own'],
            fit: 1,
            upright: { columns: 2, size: ['100%', '100%'] },
          }),
          pill(text('', 'body', { id: 'hintTxt', size: full, margin: [16, 4, 16, 6], wrap: true, fontSize: 22 }), {
            size: ['100%', '100%'],
            upright: { size: ['100%', 96] },
          }),
        ),
        column({ id: 'passPage', size: full, gap: 10, hidden: true }, passPage),
      ),
    ),
  ),
  scene('VuzuRorOvaze/Arena/sceneSlotForArena.object', slot),
  skuView('Arena', 56),
];
