/*
 * Runs the ship round: it turns each answer into a Ship model and tells the scene which steps to
 * play for it. While an answer has no sectors, the player opens bottles that fill the boxes; once
 * sectors arrive, the wheel takes the bottles' place and its button is the one live choice. The
 * finishing answer turns the wheel, refreshes the boxes and shows the closing page. The set of
 * opened bottles is shared by the handlers, and choices reads it to keep an opened bottle from
 * being picked again.
 */
import type { Host } from '../../../runtime/host.ts';
import { int, list, num, oneOf, or, reader } from '../../../runtime/record.ts';
import { type Step, wait } from '../../../runtime/steps.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import { additionalForm, type RoundAnswer, type RoundMoment } from '../api.ts';
import { hasChosen, roundGame, type Told } from '../round-game.ts';

/**
 * Also the choice number of the wheel: bottles are items 0 to 11, and btn_wheel follows them in
 * the items list as 12.
 */
export const bottles = 12;
export const sectors = 8;
/** By win box, the look of a sector that multiplies it. */
export const lookOf = { WILD_REELS: 'wild', GAME_FIELDS: 'field', FREE_SPINS: 'spins' } as const;
/**
 * Order matters, as the index is the number in box_0 to box_3.
 */
const boxes = ['WILD_REELS', 'GAME_FIELDS', 'FREE_SPINS', 'PICKS'] as const;

/**
 * PICKS is not accepted as a winType: the wheel has no sector for that box.
 */
const Sector = { position: int, value: num, winType: oneOf('WILD_REELS', 'GAME_FIELDS', 'FREE_SPINS') };
/**
 * Without a stop STOPS_AT falls back to -1, which matches no sector's position.
 */
const readWins = additionalForm({ WILD_REELS: int, GAME_FIELDS: int, FREE_SPINS: int, SECTORS: list(Sector), STOPS_AT: or(int, -1) });
/** What a bottle adds to which box. */
const Bottle = reader({ id: int, box: int, value: int });

/**
 * The moment decides which list counts as opened: all earlier bottles on restore, the newly picked
 * ones otherwise.
 */
const model = (answer: RoundAnswer, moment: RoundMoment) => {
  const { WILD_REELS, GAME_FIELDS, FREE_SPINS, SECTORS, STOPS_AT } = readWins(answer);
  // An answer without bonusItemInfo gives three empty lists, so the code below needs no checks.
  const { restoringItems = [], pickedItems = [], dimmedItems = [] } = answer.bonusItemInfo ?? {};
  const read = (items: readonly unknown[]) => items.map((item) => Bottle(item, 'a bottle'));
  return {
    wildReelsAmount: WILD_REELS,
    gameFieldsAmount: GAME_FIELDS,
    freeSpinsAmount: FREE_SPINS,
    pickAmount: answer.bonusMaxLevel,
    sectors: SECTORS,
    stopsAt: STOPS_AT,
    opened: read(moment === 'restore' ? restoringItems : pickedItems),
    dimmed: read(dimmedItems),
  };
};
type Ship = ReturnType<typeof model>;

/** Messages in bottles fill four boxes. Then the captain's wheel multiplies what is in one of them. */
export default roundGame({
  scenes: ['RoundShip/scene@.object'],
  needs: [`item_[0..${bottles - 1}]`, 'box_[0..3]', 'btn_wheel', 'helm_disc'],
  model,
  // Either sign is enough to treat the round as already begun: a choice made, or bottles to put
  // back.
  isBack: (answer) => hasChosen(answer) || (answer.bonusItemInfo?.restoringItems ?? []).length > 0,
  plays() {
    // Made afresh by each call of plays(), so bottles opened in one play don't block the next.
    const open = new Set<number>();
    // Listed in box order, because initBoxes uses the index as the box number.
    const amounts = ({ wildReelsAmount, gameFieldsAmount, freeSpinsAmount, pickAmount }: Ship) => [
      wildReelsAmount,
      gameFieldsAmount,
      freeSpinsAmount,
      pickAmount,
    ];
    const initBoxes = (step: Ship, { text }: Actions) => amounts(step).map((amount, box) => text(`box_${box}/amount`, amount));
    const onWheelInit = ({ sectors: all }: Ship, { text, set }: Actions): Step<Host> =>
      all.map(({ position, value, winType }) => [
        text(`item_txt_${position}`, `x${value}`),
        set(`item_sector_${position}`, lookOf[winType]),
      ]);
    // With no sectors this yields false, a step that does nothing. Otherwise the sectors get their
    // texts and looks before the wheel comes into view.
    const toWheel = (step: Ship, actions: Actions): Step<Host> =>
      step.sectors.length > 0 && [onWheelInit(step, actions), actions.play('stage_parts', 'wheel')];
    // Puts bottles back as already open, with the _static faces in place of the opening that
    // answered plays.
    const show = (step: Told<Ship>, actions: Actions): Step<Host> => {
      for (const { id } of step.opened) open.add(id);
      return [
        actions.sound('sound_bg'),
        initBoxes(step, actions),
        step.opened.map(({ id, box, value }) => [
          actions.text(`item_${id}/value`, `+${value}`),
          actions.set(`item_${id}`, `box${box}_static`),
        ]),
      ];
    };
    return {
      choices: ({ sectors: all }) => ({
        items: [`item_[0..${bottles - 1}]`, 'btn_wheel'],
        // Sectors present means the bottles are over. With none, and bottle 3 open, 3 and 12 are
        // dead while 4 is live.
        isLive: (item) => (all.length > 0 ? item === bottles : item < bottles && !open.has(item)),
      }),
      start: (step, actions) => [show(step, actions), actions.play('game', 'show'), actions.set('timer', 'play')],
      restore: (step, actions) => [show(step, actions), toWheel(step, actions)],
      // Runs on the pick itself, before the answer is known: it quiets the idle clock, then sounds
      // the bottle or disables the wheel button.
      picked: (item, { set }) => [
        set('timer', 'default'),
        set(item < bottles ? 'sound_item' : 'btn_wheel', item < bottles ? 'play' : 'dis'),
      ],
      answered: (step, actions) => {
        const { text, play, set, rotate, click } = actions;
        for (const { id } of step.opened) open.add(id);
        // Before the finish, the picked bottle opens, the rest are revealed dimmed if told, and a
        // pause lets them be seen before the wheel comes.
        if (step.moment !== 'finish') {
          return [
            step.opened.map(({ id, box, value }) => [
              text(`item_${id}/value`, `+${value}`),
              play(`item_${id}`, `box${box}`),
              initBoxes(step, actions),
              play(`box_${box}`, 'more'),
            ]),
            step.dimmed.map(({ id, box, value }) => [text(`item_${id}/value`, `+${value}`), set(`item_${id}`, `dim_box${box}`)]),
            step.sectors.length > 0 && wait(900),
            toWheel(step, actions),
          ];
        }
        const won = step.sectors.find(({ position }) => position === step.stopsAt);
        // If no sector matches stopsAt, won is undefined and this gives -1, so no box is played
        // below.
        const box = boxes.findIndex((name) => name === won?.winType);
        // The boxes change after the wheel has turned, or they would give the result away. The
        // closing page gets its amounts before it shows, and hides after the click on btn_sail.
        return [
          rotate('helm_disc', { pointer: 'helm_pointer', sectors, to: step.stopsAt, tick: 'RoundShip/tick' }),
          play('helm_beam', 'win'),
          initBoxes(step, actions),
          box >= 0 && play(`box_${box}`, 'more'),
          wait(700),
          text('txt_free_spins', step.freeSpinsAmount),
          [text('txt_wild_reels', step.wildReelsAmount), text('txt_game_fields', step.gameFieldsAmount)],
          actions.stop('sound_bg'),
          play('voyage', 'show'),
          click('btn_sail'),
          play('voyage', 'hide'),
        ];
      },
    };
  },
});
