import { button, container, full, holder, looks, on, scene, sprite, type Step, text, to } from '../../engine/scenes/source.ts';

const resting = (shown: string, away: string): Step => [on(shown, to({ scaleX: 1 })), on(away, to({ scaleX: 0 }))];
const turning = (from: string, next: string): Step => [on(from, to({ scaleX: 0 }, 160, 'in')), on(next, to({ scaleX: 1 }, 280, 'spring'))];
const [first, second] = ['firstIconHolder', 'secondIconHolder'];

const sticker = (sign: string) => container({}, sprite('ui/burst-red', { size: full }), text(sign, 'label-small'));

const icon = scene(
  'Piggy/StatusBar/Indication/sceneIndication.object',
  button(
    'piggyBtn',
    { size: [76, 66] },
    container(
      {
        id: 'deposit',
        size: [72, 61],
        pivot: 'bottom',
        states: {
          rest: on('depositCoin', to({ alpha: 0 })),
          drop: [
            on('depositCoin', to({ alpha: 1 }), to({ y: [-22, 4] }, 260, 'in'), to({ alpha: 0 })),
            to({ scaleY: 0.86 }, 70),
            to({ scaleY: 1 }, 240, 'spring'),
          ],
        },
      },
      sprite('ui/coin', { id: 'depositCoin', at: 'top', x: -9, size: [22, 22], alpha: 0 }),
      container(
        {
          id: 'icons',
          state: 'first',
          states: {
            first: resting(first, second),
            second: resting(second, first),
            firstToSecond: turning(first, second),
            secondToFirst: turning(second, first),
          },
        },
        holder(first),
        holder(second),
      ),
    ),
    holder('ribbonHolder', { at: 'bottom', y: 1, size: [88, 28] }),
    looks(
      { id: 'iconBadge', at: 'top right', x: 8, size: [32, 32] },
      { none: container({}), extraReward: sticker('+'), coupon: sticker('%') },
    ),
  ),
);

const ribbon = (colour: string, caption: string, id?: string) =>
  container(
    {},
    sprite(`ui/badge-${colour}`, { size: full }),
    text(caption, 'badge', { ...(id && { id }), size: full, margin: [4, 0, 4, 0], fontSize: 23 }),
  );

const ribbonContent = scene(
  'Piggy/StatusBar/Indication/sceneRibbonContent.object',
  looks(
    { id: 'iconRibbon' },
    {
      None: container({}),
      MaxOut: ribbon('red', 'piggy_full'),
      ExpireTime: ribbon('blue', '', 'ribbonTimeTxt'),
      FillsUpFaster: ribbon('green', 'piggy_faster'),
    },
  ),
);

export default [icon, ribbonContent];
