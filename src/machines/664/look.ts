import { container, forever, full, on, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { coin } from '../../machine/kit/coin-grab.look.ts';
import { type Look, popsUp } from '../../machine/look/parts.ts';
import { amountBehind, line, pair, present, twoButtons, wonFreeSpins } from '../../machine/look/popups.ts';
import { sectors } from './coin-wheel.ts';
import { betPopup, coinScene, effectScene, holder } from './mystery-respin.ts';
import { slotStates } from './reel-frame.ts';

const nudgingCoin = coin('coin', {
  nudge: [sound('coin'), par([to({ scale: 1.15 }, 140), to({ scale: 1 }, 220, 'spring')], on('flash', to({ alpha: 0.55 }, 300)))],
  fall: to({ scale: 0.4, alpha: 0 }, 320, 'in'),
});

/** A golden light sweeps down the reels, and the coins go with it. */
const nudgingLight = container(
  {
    size: full,
    alpha: 0,
    states: { show: par(to({ alpha: 1 }, 120), on('sweep', to({ y: [-130, 130] }, 400))), hide: to({ alpha: 0 }, 160) },
  },
  sprite('fx/halo', { id: 'sweep', size: ['120%', '60%'], tint: '#ffe46a', alpha: 0.45, blend: 'add' }),
);

const stopOn = (sector: number) => [
  to({ visible: true }),
  sound('spin'),
  par(to({ scale: [0.3, 1], alpha: [0, 1] }, 300, 'spring'), on('disc', to({ angle: [0, 1080 - 45 * sector] }, 1700))),
  sound('win-2'),
  on(`prize_${sector}`, repeat(2, to({ scale: 1.35 }, 130), to({ scale: 1 }, 130))),
];

const wheel = container(
  {
    id: 'wheel',
    size: [400, 400],
    hidden: true,
    states: {
      ...Object.fromEntries(sectors.map((_, sector) => [`sector_${sector}`, stopOn(sector)])),
      give: to({ scale: 0.15, visible: false }, 380),
    },
  },
  halo(900, '#0a0220', { alpha: 1 }),
  rays(760, '#ffe46a', { alpha: 0.8 }),
  container(
    { id: 'disc' },
    sprite('ui/prize-wheel'),
    sectors.map((_, i) => container({ angle: 45 * i }, text('', 'label', { id: `prize_${i}`, y: -128, size: [92, 46], fontSize: 38 }))),
  ),
  sprite('ui/pointer', { at: 'top', y: -30 }),
);

const waitingWheel = container(
  {
    id: 'waitingWheel',
    size: [168, 168],
    hidden: true,
    narrow: { size: [104, 104] },
    upright: { size: [120, 120] },
    states: popsUp,
  },
  sprite('ui/prize-wheel', { size: full, states: { turn: forever(to({ angle: [0, 360] }, 9000, 'linear')) }, state: 'turn' }),
);

const glows = {
  BaseGame: to({ alpha: 0 }, 300),
  FreeSpins: [to({ alpha: 1, tint: '#ffffff' }, 300), forever(to({ alpha: 0.6 }, 700), to({ alpha: 1 }, 700))],
  CoinGrab: [to({ alpha: 1, tint: '#7affc0' }, 300), forever(to({ alpha: 0.6 }, 350), to({ alpha: 1 }, 350))],
};
const flare = [to({ alpha: 1, tint: '#ffffff', scale: 1.04 }, 140), to({ scale: 1 }, 200), wait(60)];
const changes = slotStates.flatMap((now) =>
  slotStates.flatMap((next) => (now === next ? [] : [[`${now}_to_${next}`, [flare, glows[next]]]])),
);
const frame = sprite('ui/reel-light', {
  id: 'reel_frame',
  size: full,
  margin: -4,
  alpha: 0,
  states: { ...glows, ...Object.fromEntries(changes) },
});

const seriesBet = amountBehind('machine_at_bet', 'FreeSpinsBet', { at: 'bottom', y: -30 });

const coinsWait = (theme: string): SourceNode => ({
  ...present(
    theme,
    'machine_coins_wait',
    twoButtons(['btn_back', 'machine_go_back', 240], ['btn_ok', 'machine_new_bet']),
    pair('coin', { x: 90, y: -110, scale: 1.1 }),
    text('machine_coins_wait_text', 'body', { y: 16, size: [520, 90], wrap: true, fontSize: 26 }),
    line('', { id: 'txt_bet', at: 'middle', y: 98, fontSize: 60, size: ['100%', 70] }),
  ),
  id: 'mystery_respin_bet_change',
});

export const look: Look = (theme) => ({
  around: {
    symbols: [container({ id: holder }), frame],
    reels: wheel,
    right: waitingWheel,
  },
  scenes: {
    'slot/popups/freespins/start_0.object': wonFreeSpins(theme, 'machine_congratulations', 'machine_free_spins', seriesBet),
    'slot/popups/freespins/start_1.object': wonFreeSpins(theme, 'machine_super', 'machine_super_free_spins', seriesBet),
    [coinScene]: nudgingCoin,
    [effectScene]: nudgingLight,
    [betPopup]: coinsWait(theme),
  },
});
