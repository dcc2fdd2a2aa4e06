import type { SceneNode } from '../../../engine/nodes/node.ts';
import { coinsArrive } from '../../../framework/motion/coins.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { build, button, counted, holder, label, progress, sceneView, states } from '../../../framework/views/view.ts';
import { clock, countdown, timeText } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { move, par, play, wait } from '../../../runtime/steps.ts';
import { shared } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { flyRewards } from '../../../store/rewards/api.ts';
import { affordableSome, buildIterationReward, canFillAll, type CityState, currentLevelData, factoryOf, iterationsOf } from './model.ts';
import { navigation } from './navigation.ts';
import { showCityReward } from './rewards.ts';
import type { CityFactory, CityFactoryType } from './server.ts';
import { city, collectFactories, fillFactory } from './state.ts';
import { ownDistricts } from './theme.ts';

/** Taps on what a district has made are counted for each of them. */
const powerTimerOf = (type: CityFactoryType) =>
  sceneView('GlimCity/Arena/scenePowerTimer.object', {
    ground: states('bgContainer', 'blue', 'red', 'hideRed'),
    largeGround: states('timerBgContainer', 'idle', 'animBigBg'),
    timer: states('timerContainer', 'showTimer', 'hideTimer', 'shrink'),
    mode: states('timerMode', 'regular', 'alarm'),
    timerText: states('timerTxtContainer', 'time', 'noPowerTxt', 'noPowerTxtHide'),
    fastFuel: states('fastFuelContainer', 'hidden', 'idleFastBtn', 'showFastBtn', 'hideFastBtn'),
    rewardPlace: states('rewardPlaceContainer', 'hidden', 'showReward', 'hideReward', 'collectReward'),
    time: label('timerTxt'),
    filled: progress('timerProgress'),
    fuelText: label('fastFuelTxt'),
    fuel: counted(button('fastFuelBtn')),
    timerButton: counted(button('timerBtn')),
    collect: counted(button('rewardBtn'), `collectSection_${type}`),
    produced: holder('rewardHolder'),
    topSku: holder('topSkuContainer'),
  });
const views = new Map<CityFactoryType, ReturnType<typeof powerTimerOf>>(ownDistricts.map((type) => [type, powerTimerOf(type)]));

/** So little time is left when the timer warns. */
export const ALARM_MODE_TIME = minutes(5);
const fillMs = 1000;
const powerTutorial = 'glim-city-power';

/** Energy is written with its sign. */
export const energyText = (text: string): string => text.replaceAll('#', '<picture=GlimCity/energy> ');

export const timerMode = (left: number): 'regular' | 'alarm' | 'noEnergy' =>
  left <= 0 ? 'noEnergy' : left > ALARM_MODE_TIME ? 'regular' : 'alarm';

/** A district's power station: how long it still works, what it makes, what it has made, and a quick refill. */
export async function powerTimer(
  host: Host,
  into: SceneNode,
  type: CityFactoryType,
  openFuelMenu: (type: CityFactoryType) => unknown,
): Promise<void> {
  const view = await build(host, views.get(type) ?? powerTimerOf(type), into);
  const [now, way, purse] = [host.get(city), host.get(navigation), host.get(wallet)];
  let counting = host.child();
  let isFuelling = false;
  let isCollecting = false;
  /** What is to be seen in the bubble as soon as its animation is over. */
  let afterCollect: 'NONE' | 'SHOW_REWARD' | 'HIDE_REWARD' = 'NONE';
  let shownReward = '';
  let shownLevel = -1;
  let [rewardLife, levelLife] = [host.child(), host.child()];

  const factoryNow = () => now.value && factoryOf(now.value, type);
  const mayTap = () => way.currentStage === 'NONE';

  function hideFuelButton(isInstant: boolean): void {
    if (view.fastFuel.state !== 'hidden') view.fastFuel.state = isInstant ? 'hidden' : 'hideFastBtn';
  }
  function showNoEnergy({ energyValue }: CityState, factory: CityFactory, isInstant: boolean): void {
    view.ground.state = 'red';
    view.timerText.state = 'noPowerTxt';
    view.filled.value = 0;
    const isWhole = canFillAll(factory, energyValue);
    if (!isWhole && affordableSome(factory, energyValue) === 0) return hideFuelButton(isInstant);
    if (view.fastFuel.state !== 'idleFastBtn' && view.fastFuel.state !== 'showFastBtn')
      view.fastFuel.state = isInstant ? 'idleFastBtn' : 'showFastBtn';
    view.fuelText.text = energyText(`#${isWhole ? factory.iterationsTotalEnergyConsumption : words(host, 'city_fill')}`);
  }
  function startAndShowTimer(state: CityState, factory: CityFactory, isInstant: boolean): void {
    if (isFuelling) return;
    counting.end();
    counting = host.child();
    const { productionEndTs: end = 0 } = factory;
    if (timerMode(end - clock.now()) === 'noEnergy') return showNoEnergy(state, factory, isInstant);
    hideFuelButton(isInstant);
    view.ground.state = 'blue';
    view.timerText.state = 'time';
    countdown(counting, {
      to: () => end,
      tick(left) {
        view.mode.state = timerMode(left) === 'regular' ? 'regular' : 'alarm';
        view.time.text = timeText(left);
      },
      done: () => startAndShowTimer(now.value ?? state, factoryNow() ?? factory, false),
    });
  }

  function showBubble(isShown: boolean): void {
    if (isCollecting) afterCollect = isShown ? 'SHOW_REWARD' : 'HIDE_REWARD';
    else if (isShown) view.rewardPlace.state = 'showReward';
    else if (view.rewardPlace.state !== 'hidden') view.rewardPlace.state = 'hideReward';
  }
  function showProduced({ producedRewards: [first] }: CityFactory): void {
    const key = first ? JSON.stringify(first) : '';
    if (key === shownReward) return;
    shownReward = key;
    if (!first) return showBubble(false);
    rewardLife.end();
    const life = (rewardLife = host.child());
    life.start(async () => {
      await showCityReward(life, view.produced, first);
      showBubble(true);
    });
  }
  /** What a full fill brings at the level that the district has. */
  function showLevelReward(factory: CityFactory): void {
    if (factory.currentLevel === shownLevel) return;
    shownLevel = factory.currentLevel;
    levelLife.end();
    const life = (levelLife = host.child());
    const level = currentLevelData(factory);
    const reward = level && buildIterationReward(level, type, iterationsOf(factory));
    if (reward) life.start(() => showCityReward(life, view.topSku, reward));
  }

  async function playCollect(): Promise<void> {
    view.timer.state = 'hideTimer';
    await host.animate(play(view.rewardPlace, 'collectReward'));
  }
  async function collect(): Promise<void> {
    if (isCollecting || !mayTap()) return;
    isCollecting = true;
    const release = host.own(purse.hold());
    const playing = playCollect();
    try {
      const answer = await collectFactories(host, [type]);
      if (answer) {
        const coins = type === 'COINS' ? answer.collectRewards[0]?.skuData.amount : undefined;
        if (coins) purse.increaseBalance(coins, 'GlimCityPowerTimerPresenter');
        await Promise.all([flyRewards(host, view.collect, answer.collectRewards), host.animate(coinsArrive, release)]);
      } else {
        await showErrorPopup(host, { line: 'city_collectError' });
      }
      await playing;
    } finally {
      release();
      isCollecting = false;
      view.timer.state = 'showTimer';
      const wanted = afterCollect;
      afterCollect = 'NONE';
      const hasMore = (factoryNow()?.producedRewards.length ?? 0) > 0;
      showBubble(wanted === 'NONE' ? hasMore : wanted === 'SHOW_REWARD');
    }
  }

  async function fastFuel(): Promise<void> {
    const [state, factory] = [now.value, factoryNow()];
    if (isFuelling || !state || !factory || !mayTap()) return;
    if (!canFillAll(factory, state.energyValue)) return void (affordableSome(factory, state.energyValue) > 0 && (await openFuelMenu(type)));
    isFuelling = true;
    try {
      const cost = { each: factory.iterationEnergyConsumption, total: factory.iterationsTotalEnergyConsumption };
      const [answer] = await Promise.all([fillFactory(host, type, cost.each, cost.total), playFastFuel()]);
      if (!answer) await showErrorPopup(host, { line: 'city_fuelError' });
    } finally {
      isFuelling = false;
      startAndShowTimer(now.value ?? state, factoryNow() ?? factory, false);
      view.timer.state = 'shrink';
    }
  }
  const playFastFuel = () =>
    host.animate(
      par(
        play(view.fastFuel, 'hideFastBtn'),
        play(view.timerText, 'noPowerTxtHide'),
        play(view.ground, 'hideRed'),
        play(view.largeGround, 'animBigBg'),
      ),
      () => void (view.ground.state = 'red'),
      move(view.filled, { value: 1 }, fillMs),
      wait(fillMs),
    );

  let isFirst = true;
  now.watch(host, (state) => {
    const factory = state && factoryOf(state, type);
    if (!state || !factory) return;
    into.visible = factory.currentLevel > 0;
    view.fuel.enabled = !state.isPending;
    if (!isFuelling) view.filled.value = timerMode((factory.productionEndTs ?? 0) - clock.now()) === 'noEnergy' ? 0 : 1;
    startAndShowTimer(state, factory, isFirst);
    showLevelReward(factory);
    showProduced(factory);
    isFirst = false;
  });
  host.on(view.collect.tapped, collect);
  host.on(view.fuel.tapped, fastFuel);

  const explainPower = shared(host, (me) =>
    tutorial(me, powerTutorial, 'Remote', [
      { text: words(me, 'city_powerTutorial'), highlight: [view.fuel], finger: view.fuel, until: { button: view.fuel } },
    ]),
  );
  /** The city's first house has no power yet, and its owner sees the station for the first time. */
  way.watch(host, () => {
    const houses = (now.value?.factories ?? []).reduce((count, { currentLevel }) => count + currentLevel, 0);
    const canFill = view.fastFuel.state === 'idleFastBtn' || view.fastFuel.state === 'showFastBtn';
    if (houses === 1 && factoryNow()?.currentLevel === 1 && canFill && mayTap()) host.start(() => explainPower());
  });
  host.on(view.timerButton.tapped, () => mayTap() && openFuelMenu(type));
}
