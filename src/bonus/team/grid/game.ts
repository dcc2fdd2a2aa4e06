import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { SocialBonus, type SocialBonusStepDto } from '../api.ts';
import type { TeamGame } from '../team-game.ts';
import { columnCount, type GridSymbol, placeOf, positionAt, positions, rowCount, type Team, TeamGridState } from './model.ts';

/** Milliseconds until a column begins to turn. */
const SPIN_START_DELAY_BY_REEL_MAP = range(columnCount).map((column) => 70 * column);
const spinMs = 1700;

type Icon = Pick<GridSymbol, 'team' | 'type' | 'value'>;
/** A server may list them in any order. */
const symbolAt = (symbols: readonly GridSymbol[], position: number) => symbols.find((one) => one.position === position);
const cellOf = (position: number) => {
  const { row, column } = placeOf(position);
  return `row_${row}/pos_${column}`;
};

export default ((table) => {
  const { actions, host, config, ownId, resources } = table;
  const { set, play, text, count, sound, stop, show, touchable, event } = actions;
  /** What a cell shows; only what has changed is drawn anew. */
  const shown = new Map<number, string>();
  let totals = { RED: 0, BLUE: 0 };

  const read = ({ data }: SocialBonusStepDto): TeamGridState => TeamGridState(data, 'TeamGrid');

  const showIcon = (position: number, { team, type, value }: Icon): Step<Host> => {
    const look = `${team} ${type} ${value}`;
    if (shown.get(position) === look) return undefined;
    shown.set(position, look);
    const holder = `${cellOf(position)}/holder_0`;
    return [
      set(`reel_${position}`, team === 'RED' ? 'red' : 'blue'),
      set(`${holder}/icon`, type),
      text(`${holder}/value_txt`, type !== 'MULTIPLIER' && value > 0 ? value : ''),
      text(`${holder}/multiplier_txt`, type === 'MULTIPLIER' ? `×${value}` : ''),
    ];
  };

  const buildInitialReels = (symbols: readonly GridSymbol[]): Step<Host> =>
    par(...range(positions).flatMap((p) => symbols.filter(({ position }) => position === p).map((symbol) => showIcon(p, symbol))));

  /** With sounds in a machine; in the room others play, and it stays quiet. */
  const buildStartStepAnimation = (symbols: readonly GridSymbol[], spinning: ReadonlySet<number>, isHeard = true): Step<Host> => [
    par(
      isHeard && sound('reel_spin_sound'),
      ...range(columnCount).flatMap((column) =>
        range(rowCount).map((row) => {
          const symbol = symbolAt(symbols, positionAt(row, column));
          const turns = symbol && spinning.has(symbol.position);
          return (
            turns && [
              wait(SPIN_START_DELAY_BY_REEL_MAP[column]!),
              set(`row_${row}/pos_${column}`, 'anim'),
              wait(500),
              showIcon(symbol.position, symbol),
            ]
          );
        }),
      ),
      wait(spinMs),
    ),
    isHeard && stop('reel_spin_sound'),
    isHeard && sound('reel_stop_sound'),
  ];

  /** Of two swords that mean the same cell, the later one has it. */
  const buildFinalizeAction = ({ symbols, attacks }: TeamGridState): Step<Host> => {
    const replaced = new Map<number, Icon>();
    for (const { trigger, targets } of attacks)
      for (const { position, multiplier } of targets)
        replaced.set(position, { team: symbolAt(symbols, trigger)?.team ?? 'BLUE', type: 'MULTIPLIER', value: multiplier });
    return [
      range(positions).map((position) => set(cellOf(position), 'default')),
      [...replaced].map(([position, icon]) => showIcon(position, icon)),
    ];
  };

  const showAttacks = ({ attacks, upgrades }: TeamGridState): Step<Host> => [
    upgrades.length > 0 && [sound('upgrade_sound'), par(...upgrades.map((position) => play(cellOf(position), 'shine')))],
    attacks.map(({ trigger, targets }) => [
      sound('attack_sound'),
      play(cellOf(trigger), 'shine'),
      par(...targets.map(({ position }, i) => [wait(90 * i), play(cellOf(position), 'hit')])),
    ]),
  ];
  const showTotals = ({ totals: now, roundsLeft }: TeamGridState): Step<Host> => {
    const before = totals;
    totals = now;
    const write = (value: number) => `×${value}`;
    return [
      text('rounds_txt', words(host, 'grid_rounds', roundsLeft)),
      par(...(['RED', 'BLUE'] as const).map((team) => count(`total_${team}`, before[team], now[team], 600, write)), wait(600)),
      ...(['RED', 'BLUE'] as const).map((team) => text(`total_${team}`, write(now[team]))),
    ];
  };
  const teamOf = ({ players }: TeamGridState): Team | undefined => players.find(({ userId }) => userId === ownId)?.team;

  const finish = (state: TeamGridState): Step<Host> => {
    const [own, winner] = [teamOf(state), state.totals.RED >= state.totals.BLUE ? 'RED' : 'BLUE'];
    return [
      set('winner', winner),
      text('final_txt', own ? `×${state.totals[own]}` : ''),
      play('final', 'show'),
      own && table.countWin('final_txt', state.totals[own]),
      wait(2600),
      event(SocialBonus.gameOver, { socialBonusId: state.uid }),
      play('game', 'hide'),
    ];
  };

  host.on(resources.getResource('btn_cheer').tapped, () => {
    table.choose(1);
    host.start((me) => me.animate(touchable('btn_cheer', false), play('btn_cheer', 'pressed')));
  });

  return {
    open(step) {
      const state = read(step);
      const own = teamOf(state);
      return [
        buildInitialReels(state.symbols),
        showTotals(state),
        actions.soundButton('sound_btn', 'up', 'dis'),
        sound('bg_sound'),
        show('btn_cheer', !config.inRoom && own !== undefined),
        own && set('own_team', own),
        play('game', 'show'),
        state.gameOver && finish(state),
      ];
    },
    step(step) {
      const state = read(step);
      return [
        buildStartStepAnimation(state.symbols, new Set(state.spinning), !config.inRoom),
        showAttacks(state),
        buildFinalizeAction(state),
        showTotals(state),
        touchable('btn_cheer'),
        state.gameOver && finish(state),
      ];
    },
  };
}) satisfies TeamGame;
