import { hasFlag } from '../../../framework/feature.ts';
import { count, playMusic, sound } from '../../../framework/motion/motion.ts';
import { busy, orTellFailure } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { bindLootBoxRegulation } from '../../../framework/toolkit/regulation.ts';
import { showTip, tooltipItems } from '../../../framework/toolkit/tooltip.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, closes, counted, holder, label, picture, progress, sceneView, states } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../runtime/clock.ts';
import { days, hours } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { num } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { play } from '../../../runtime/steps.ts';
import { latest, shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { faceOf, showRewards } from '../../../store/rewards/api.ts';
import { arenaVisit, nextTokenShare, onBoard, type Season, seasonOver, showGameRules, tellUnlessOver, totalTokens } from '../kit/api.ts';
import { glassCase } from './case.ts';
import { itemsOf, loadLevels, takeOut } from './levels.ts';
import { levelsOf, levelState, log, paytable, type PaytableRow, rowOf } from './model.ts';
import { CompletedPopup, InactivePopup, OutOfTokensPopup, WinPopup } from './popups.ts';
import { claw, type Level } from './server.ts';
import { assetId, levelColours, pier as theme } from './theme.ts';
import { lastDelta } from './tokens.ts';
import { toyPictures } from './toys.ts';

export const tutorialType = 'claw-machine';

const rules = {
  assetId,
  title: 'claw_title',
  theme,
  rules: [
    ['SkuMachine/shell', 'claw_rule1'],
    ['SkuMachine/toy-bear', 'claw_rule2'],
    ['SkuMachine/toy-crown', 'claw_rule3'],
  ],
} as const;

const PaytableItem = sceneView('SkuMachine/Arena/scenePaytableItem.object', {
  row: states('paytableRow', 'idle', 'gone', 'grabbed', 'levelUp'),
  toys: holder('paytableToys'),
  skus: holder('skus'),
});
const PaytableToy = sceneView('SkuMachine/Arena/scenePaytableToy.object', { toy: picture('paytableToy', 'fit') });
/** So many kinds of toys have room beside what they pay. */
const shownToys = 3;
const PaytableSku = sceneView('SkuMachine/Arena/sceneSku.object', { icon: holder('skuHolder'), caption: label('skuTxt') });
const LevelItem = sceneView('SkuMachine/Arena/sceneLevel.object', {
  open: button('levelBtn'),
  level: states('levelBtn', 'PENDING', 'IN_PROGRESS', 'COMPLETED'),
  mark: states('levelMark', 'chosen', 'other'),
  colour: states('levelColour', ...levelColours),
  index: label('levelTxt'),
});
const OnboardingMask = sceneView('SkuMachine/Onboarding/sceneOnboarding@.object', { maskNode: holder('mask_node') });

const introKey = 'SkuMachine.ArenaIntroLastTime';
const Notes = saved({ [introKey]: num });
/** When the player has last seen the claw come down. Players have it saved an hour ahead. */
const introTime = (host: Host) => {
  const notes = host.get(Notes);
  return {
    isDue: () => !(notes[introKey]! > 0) || clock.now() - (notes[introKey]! - hours(1)) > days(1),
    set: () => void (notes[introKey] = clock.now() + hours(1)),
  };
};

interface Visit {
  readonly season: Season;
  readonly isForced: boolean;
}

const Arena = popup(
  'SkuMachine/Arena/sceneArena@.object',
  {
    ...timerParts,
    arena: states('arena', 'intro'),
    machine: holder('machineHolder'),
    background: picture('dynamicBg'),
    levels: holder('levels'),
    paytable: holder('paytable'),
    tokens: label('tokensTxt'),
    nextToken: progress('tokensProgress'),
    tokensPlace: holder('tokensPlace'),
    play: counted(button('btn_play'), 'Play'),
    close: counted(closes('btn_cancel', 'CLOSE')),
    addTokens: counted(button('btn_addTokens')),
    tokensButton: counted(button('tokensBtn')),
    info: counted(button('btn_info')),
    finalLevel: button('touch_finalLevel'),
    regulation: holder('lootBoxRegulationContainer'),
  },
  async (view, { season, isForced }: Visit, host) => {
    const [tokens, board] = [host.get(claw.tokens), host.get(claw.board)];
    const machine = await glassCase(host, view.machine).catch((error: unknown) => {
      if (!host.ended) log.warn('Failed to create machine content:', error);
      throw error;
    });
    const pictureOf = await toyPictures(host);
    let selected: Level | undefined = board.value.currentLevel;
    let isPlaying = false;
    let isOutOfTokensWanted = false;
    let balance = totalTokens(tokens.value);
    /** A forced arena counts up what has just come. */
    const shownFirst = isForced ? Math.max(0, balance - host.get(lastDelta).amount) : balance;
    const isCurrent = () => selected?.id === board.value.currentLevel?.id;
    /** Of a level that is done nothing is left to take. */
    const rewarded = (): readonly string[] => {
      const state = selected ? levelState(board.value, selected, itemsOf(host, selected)) : 'PENDING';
      return state === 'COMPLETED'
        ? itemsOf(host, selected).map(({ id }) => id)
        : state === 'IN_PROGRESS'
          ? board.value.rewardedItemIds
          : [];
    };
    const rowsNow = () => paytable(itemsOf(host, selected), rewarded());

    playMusic(host, 'SkuMachine/music');
    showTimer(host, view, season.endsAt);
    bindLootBoxRegulation(host, view.regulation, { hAlignment: 'right', vAlignment: 'down' });
    host.start(async (me) => void (view.background.picture = (await optionalAsset(me, assetId))?.media('background') ?? ''));
    view.tokens.text = String(shownFirst);

    const table = rows(host, view.paytable, PaytableItem, async (row, { skuUnits, left, toys }: PaytableRow & { id: string }, me) => {
      row.row.state = left.length > 0 ? 'idle' : 'gone';
      row.skus.disposeChildren();
      row.toys.disposeChildren();
      const pictures = new Set(itemsOf(me, selected).flatMap((item, place) => (toys.includes(item.id) ? pictureOf(item, place) : [])));
      for (const url of [...pictures].slice(0, shownToys)) (await build(me, PaytableToy, row.toys)).toy.picture = url;
      await showRewards(me, row.skus, skuUnits, { tile: PaytableSku, isShort: 'always' });
    });
    const levels = rows(host, view.levels, LevelItem, (row, { level }: { id: string; level: Level }) => {
      row.index.text = String(level.index + 1);
      row.colour.state = levelColours[level.index % levelColours.length]!;
      row.level.state = levelState(board.value, level);
      row.mark.state = level.id === selected?.id ? 'chosen' : 'other';
    });
    const showTables = () => {
      levels.show(levelsOf(board.value).map((level) => ({ id: level.id, level })));
      table.show(rowsNow().map((row) => ({ ...row, id: row.toys[0]! })));
    };
    const select = latest(host, async (me, level: Level | undefined) => {
      if (!level || !(await loadLevels(me, [level]))) return void (level && (await me.show(GenericErrorPopup, {})));
      selected = level;
      showTables();
      await machine.lay(itemsOf(me, level), rewarded());
    });
    /** Grabbing and choosing a level exclude each other: a tap meanwhile does nothing. */
    const locked = shared(host, (me, action: (me: Host) => Promise<unknown>) => action(me));
    host.on(levels.tapped, ([, { level }]) => locked(() => select(level)));
    host.on(view.finalLevel.tapped, async () => {
      const { finalLevel } = board.value;
      await locked(() => select(finalLevel));
      const jackpot = itemsOf(host, finalLevel).find(({ type }) => type === 'JACKPOT');
      const faces = jackpot?.skuUnits.map((sku) => faceOf(sku)) ?? [];
      if (faces.length > 0) await showTip(host, view.finalLevel, [tooltipItems(faces)], 4000);
    });

    const move = onBoard(host, claw, () => showTables());

    async function showOutOfTokens(): Promise<void> {
      if (!hasFlag(host, 'SkuMachineShowOutOfTokensGoSpinPopup')) return;
      log.info('Showing out of tokens popup');
      try {
        await host.show(OutOfTokensPopup);
      } catch (error) {
        if (host.ended) throw error;
        log.warn('Error showing out of tokens popup:', error);
      }
      log.info('Out of tokens popup closed');
    }
    const animateTokens = latest(host, async (me, from: number, to: number) => {
      log.info('Starting to show token balance animation');
      await me.animate(count(view.tokens, from, to, from === to ? 0 : 500));
      log.info('Done showing token balance animation');
    });
    tokens.watch(host, async (now) => {
      view.nextToken.value = nextTokenShare(now);
      const [before, after] = [balance, totalTokens(now)];
      if (after === before) return;
      balance = after;
      await animateTokens(before, after);
      if (before === 0 || after > 0) return;
      if (isPlaying) {
        log.info('Balance reached 0 during play, will show popup after play completes');
        isOutOfTokensWanted = true;
        return;
      }
      log.info('Balance reached 0, showing out of tokens popup');
      await showOutOfTokens();
    });

    const grab = async (me: Host): Promise<boolean> => {
      const level = selected!;
      machine.sway();
      let isOver = false;
      try {
        await move([level.id], async ({ itemId, rewards }, pay) => {
          const next = board.value.currentLevel;
          const levelCompleted = next?.id !== level.id;
          await machine.grab(itemId);
          takeOut(me, level, itemId);
          const index = rowOf(rowsNow(), itemId);
          const row = view.paytable.children[index];
          if (row) row.state = 'grabbed';
          await me.animate(sound(`SkuMachine/${levelCompleted ? 'jackpot' : 'won'}`));
          await me.show(WinPopup, { kind: !next ? 'machine' : levelCompleted ? 'level' : 'toy', skus: rewards });
          await pay(view.machine, rewards);
          if (!levelCompleted) return;
          isOver = !next;
          if (!next || !(await loadLevels(me, [next]))) return;
          selected = next;
          showTables();
          await machine.shuffle(itemsOf(me, next), board.value.rewardedItemIds);
          for (const row of view.paytable.children) row.state = 'levelUp';
        });
      } finally {
        machine.stop();
      }
      return isOver;
    };

    const completed = new Promise<'COMPLETED'>((complete) => {
      const playNow = async (me: Host) => {
        if (selected && levelState(board.value, selected) !== 'IN_PROGRESS') {
          log.info('Selecting current level after Play button clicked on a pending level');
          await select(board.value.currentLevel);
        }
        if (!selected || !isCurrent()) return log.info('Unable to play: invalid level state');
        if (totalTokens(tokens.value) === 0) {
          log.info('Unable to play: not enough tokens');
          return showOutOfTokens();
        }
        isPlaying = true;
        const isOver = await orTellFailure(
          me,
          grab(me).finally(() => void (isPlaying = false)),
          tellUnlessOver(claw.id),
        );
        if (isOver) return complete('COMPLETED');
        if (!isOutOfTokensWanted) return;
        isOutOfTokensWanted = false;
        await showOutOfTokens();
      };
      host.on(view.play.tapped, () => {
        log.info('Play button clicked');
        return locked(playNow);
      });
    });
    host.on(view.info.tapped, () => showGameRules(host, rules));
    for (const { tapped } of [view.addTokens, view.tokensButton])
      host.on(tapped, () => showTip(host, view.tokensPlace, words(host, 'claw_moreTokens', tokens.value?.organicTokens.limit ?? 0), 4000));

    host.start(async (me) => {
      log.info(`Arena opened (is forced: ${isForced})`);
      await machine.lay(itemsOf(me, selected), rewarded());
      const intro = introTime(me);
      if (intro.isDue()) {
        intro.set();
        await me.animate(play(view.arena, 'intro'));
      }
      if (isForced) await animateTokens(shownFirst, balance);
      const isShown = await tutorial(me, tutorialType, 'Remote', [
        {
          text: words(me, 'claw_tutorial'),
          mask: { scene: OnboardingMask, over: ['btn_play'] },
          bubbleAt: 'Bottom',
          bubbleOffset: { x: 0, y: -110 },
        },
        { text: words(me, 'claw_tutorialPaytable'), highlight: ['paytable'] },
      ]);
      log.info(`Is tutorial shown: ${isShown}`);
      if (isShown) await me.ask(claw.refreshTokens);
    });

    return Promise.race([host.wait(completed), seasonOver(host, season, claw.id).then(() => 'OVER' as const)]);
  },
  { showing: { snapshot: true } },
);

/** Opens the arcade in front of lobby or machine. */
export const openArena = arenaVisit(
  claw.id,
  async (host, season, isForced: boolean) => {
    const loaded = await busy(host, async (me) => {
      const [{ currentLevel, finalLevel }, asset] = await Promise.all([
        me.ask(claw.board),
        optionalAsset(me, assetId),
        me.ask(claw.tokens),
      ]);
      if (!currentLevel) return 'COMPLETED';
      if (!asset) log.warn(`The asset ${assetId} is missing: the machine has our own pictures`);
      const isComplete = await loadLevels(me, finalLevel ? [currentLevel, finalLevel] : [currentLevel]);
      return isComplete ? 'READY' : 'INCOMPLETE';
    });
    if (!loaded) return; // the player has read why
    if (loaded === 'COMPLETED') return void (await host.show(CompletedPopup));
    if (loaded === 'INCOMPLETE') return void (await host.show(GenericErrorPopup, {}));
    const end = await host.show(Arena, { season, isForced });
    if (end === 'CLOSE') log.info('Arena closed after Close button clicked');
    if (end === 'COMPLETED') await host.show(CompletedPopup);
    if (end === 'OVER') await host.show(InactivePopup);
  },
  (host) => host.show(InactivePopup),
);
