/** What stands on a floor beside its people: machines with their signs, the progress bar, the screen, words that rise. */

import { isInside } from '../../../engine/input/touch.ts';
import { fills } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import { colorOf, type Vector2D } from '../../../engine/nodes/values.ts';
import { loadVideo } from '../../../framework/toolkit/video.ts';
import { build, holder, label, progress, sceneView, type View } from '../../../framework/views/view.ts';
import { showHeroes, showScenery } from '../../../lobby/tiles/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { text } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { move, play, tween, wait } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { seats } from './model/floor.ts';
import type { MachineIndication } from './model/records.ts';
import { spotOn } from './people/character.ts';
import type { ProgressStep } from './service.ts';

const game = 'SocialLiftModule/FloorFeature/game';
const cabinets = ['redAndBlue', 'greenAndGold', 'pinkAndTeal'] as const;

const machineParts = Object.fromEntries(range(seats.length).map((i) => [`machine${i}`, holder(`machine${i}`)])) as Record<
  `machine${0 | 1 | 2 | 3 | 4 | 5 | 6 | 7}`,
  ReturnType<typeof holder>
>;
const Machines = cabinets.map((name) => sceneView(`${game}/Slots/sceneSlots_${name}.object`, machineParts));

interface RoomMachines {
  showMachineStateIndication(machine: number, indication: MachineIndication, isAnimated: boolean): void;
  hideMachineStateIndication(machine: number): void;
  /** Its reels run for as long as somebody plays there. */
  showSpinningAnimation(machine: number, isSpinning: boolean): void;
  /** The machine at a point of the screen, -1 where none stands. */
  machineAt(touch: Vector2D): number;
}

/** The same machine stands at every seat; floors differ in the colours of their cabinets. */
export async function roomMachines(host: Host, into: SceneNode, floor: number, machineId: number): Promise<RoomMachines> {
  const view: View<typeof machineParts> = await build(host, Machines[floor % Machines.length] ?? Machines[0]!, into);
  const nodeOf = (machine: number) => view[`machine${machine as 0}`];
  for (const i of range(seats.length)) showScenery(host, nodeOf(i).findAs(SpriteNode, `screen${i}`)!, machineId);
  const spinning = new Map<number, Host>();
  const hide = (machine: number) => void (nodeOf(machine).find('arrowContainer')!.state = 'hideArrow');
  return {
    machineAt(touch) {
      const touched = range(seats.length).filter((i) => isInside(nodeOf(i), touch));
      const fromMiddle = (i: number) => Math.abs(nodeOf(i).fromScreen(touch).x - nodeOf(i).width / 2);
      return touched.sort((a, b) => fromMiddle(a) - fromMiddle(b))[0] ?? -1;
    },
    hideMachineStateIndication: hide,
    showMachineStateIndication(machine, indication, isAnimated) {
      if (indication === 'NONE') return hide(machine);
      const container = nodeOf(machine).find('arrowContainer')!;
      const arrow = container.find('arrow')!;
      const isShown = container.state === 'showArrow' || container.state === 'staticArrow';
      if (isShown && arrow.state === indication) return;
      arrow.state = indication;
      container.state = isAnimated ? 'showArrow' : 'staticArrow';
    },
    showSpinningAnimation(machine, isSpinning) {
      if (spinning.has(machine) === isSpinning) return;
      spinning.get(machine)?.end();
      spinning.delete(machine);
      if (!isSpinning) return;
      const me = host.child();
      spinning.set(machine, me);
      const flash = nodeOf(machine).find('flash')!;
      me.own(() => void (flash.isDisposed || (flash.alpha = 0)));
      me.start(async () => {
        await me.delay(machine * 170);
        for (;;) await me.animate(move(flash, { alpha: 0.5 }, 90), move(flash, { alpha: 0 }, 500), wait(1400));
      });
    },
  };
}

// --- the sky ---

const skies = ['dusk', 'day', 'night'] as const;
export const skyParts = { day: holder('skyday'), dusk: holder('skydusk'), night: holder('skynight') };
/** Dusk over rooms whose sky we don't know. */
export function showSky(view: View<typeof skyParts>, loadingImageType: string): void {
  const sky = skies.find((name) => name === loadingImageType) ?? skies[0];
  for (const name of skies) view[name].visible = name === sky;
}

// --- progress ---

const progressMs = 500;

interface RoomProgress {
  updateProgress(step: ProgressStep): Promise<unknown>;
  setProgress(size: number, value?: number): void;
}
/** Nothing on floors without one. */
export async function roomProgress(host: Host, into: SceneNode, progressType: string): Promise<RoomProgress | undefined> {
  if (!progressType) return undefined;
  const { bar } = await build(host, sceneView(`social_room_progress_${progressType}/scene.object`, { bar: progress('bar') }), into);
  let size = 1;
  const setProgressSize = (now: number) => void (size = now);
  const setProgressValue = (value: number) => void (bar.value = value / size);
  const run = latest(host, (me, from: number, to: number) =>
    me.animate(tween(progressMs, (part) => setProgressValue(from + (to - from) * part))),
  );
  return {
    setProgress(now, value = 0) {
      setProgressSize(now);
      setProgressValue(value);
    },
    updateProgress({ size: now, previousValue, currentProgress }) {
      setProgressSize(now);
      setProgressValue(previousValue);
      return run(previousValue, currentProgress);
    },
  };
}

// --- the screen above the terrace ---

const screenVideo = gameSettings('SOCIAL_LIFT', { screenVideo: text });

/** Shows the machine's best symbols, and the operators' video once they have one. */
export async function playVideoOnScreen(host: Host, into: SceneNode, symbols: SpriteNode, machineId: number): Promise<void> {
  showHeroes(host, symbols, machineId);
  const regularUrl = (await host.attempt(host.ask(screenVideo)))?.screenVideo;
  if (!regularUrl) return;
  const video = await host.attempt(loadVideo(host, { regularUrl }));
  if (!video) return;
  into.add(Object.assign(video, { layout: fills, loop: true }));
  video.playing = true;
}

// --- words ---

const FloorText = sceneView(`${game}/sceneText.object`, { text: holder('floorText'), info: label('infoTxt') });

/** A line that rises from a point of the floor. */
export async function showFloorText(host: Host, into: SceneNode, { x, y }: Vector2D, key: string, colour = '#ffffff'): Promise<void> {
  await host.run(async (me) => {
    const spot = me.own(spotOn(into));
    Object.assign(spot, { x, y });
    const { text: line, info } = await build(me, FloorText, spot);
    info.text = words(me, key);
    info.color = colorOf(colour);
    await me.animate(play(line, 'rise'));
  });
}
