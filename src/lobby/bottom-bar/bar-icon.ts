import type { SceneNode } from '../../engine/nodes/node.ts';
import { areFeaturesStarting } from '../../framework/feature.ts';
import type { Art } from '../../framework/views/dynamic-art.ts';
import { type Ask, type Flow, type Host, perSession } from '../../runtime/host.ts';
import type { Provider } from '../../runtime/inject.ts';
import { Observable, OwnedList, reaches, stateSwitch, type Watchable } from '../../runtime/observable.ts';
import type { KnownFlag } from '../../runtime/server/flags.ts';
import { unlockText, watchUnlocked } from '../../store/unlock/api.ts';
import type { FeatureIcon } from '../ui-configuration/feature-icons.ts';

/** What an icon tells at the moment. What is left out is not shown. */
export interface BarIconState {
  /** The red badge, with a number or without. */
  readonly badge?: number | boolean | undefined;
  readonly isNew?: boolean | undefined;
  /** It shows a lock, and a tap tells this text instead of opening it. */
  readonly locked?: string | undefined;
  /** A timer stands in place of the caption. */
  readonly until?: number | undefined;
  /** In place of its usual one. */
  readonly picture?: Art | undefined;
}

interface BarIconLook {
  readonly icon: FeatureIcon;
  readonly picture: Art;
  /** The key of its name: one short word. */
  readonly caption: string;
  /** Below the level that opens this flag the icon shows a lock, whatever its state is. */
  readonly flag?: KnownFlag;
  /** The tag of assets that must have come before it opens. */
  readonly assets?: string;
  /** By this id tutorials find it. */
  readonly nodeId?: string;
  /** `node` is the icon, for what flies from it or points at it. */
  readonly open: (host: Host, node: SceneNode) => unknown;
}

export interface BarIcon extends BarIconLook {
  readonly owner: Host;
  readonly state: Observable<BarIconState>;
}
export const barIcons = perSession(() => new OwnedList<BarIcon>());

/** What the server is being asked for icons that it may have. */
const questions = perSession(() => new Set<PromiseLike<unknown>>());
async function asked<T>(host: Host, question: PromiseLike<T> | undefined): Promise<T | undefined> {
  if (!question) return undefined;
  const open = host.get(questions).add(question);
  try {
    return await question;
  } finally {
    open.delete(question);
  }
}

/** Milliseconds: on a slow phone, or beside a silent service, the icons that are there don't wait any longer. */
const patienceMs = 4000;
/** Ends when the features that start after the login have told whether they have an icon. */
export async function iconsOfferedTogether(host: Host): Promise<void> {
  const isStarting = host.get(areFeaturesStarting);
  if (!isStarting.value) return;
  const told = async (me: Host) => {
    await reaches(me, isStarting, (still) => !still);
    await Promise.allSettled(me.get(questions));
  };
  await host.run((me) => Promise.race([told(me), me.delay(patienceMs)]));
}

const lockedBelow = (host: Host, flag: KnownFlag, source: Watchable<BarIconState | false | undefined>): typeof source => ({
  watch: (life, see) =>
    stateSwitch(life, watchUnlocked(host, flag), (me, isOpen) => {
      if (!isOpen) return see({ locked: unlockText(host, flag) });
      let isKnown = false;
      source.watch(me, (state) => ((isKnown = true), see(state)));
      if (!isKnown) see(false); // the lock goes, and the icon comes back with what the feature says
    }),
});

/** Offers an icon to the lower bar while the host lives and there is a state. */
export function showBarIcon(
  owner: Host,
  look: BarIconLook,
  source: Watchable<BarIconState | false | undefined> = new Observable({}),
): void {
  const states = look.flag === undefined ? source : lockedBelow(owner, look.flag, source);
  owner.get(barIcons).addWhile(owner, states, (state) => ({ ...look, owner, state }));
}

interface Following<T> {
  /** A live value, which is asked for, or any other that the feature's host can get and watch. */
  readonly source: Provider<Watchable<T>> & Partial<Ask<void, T>>;
  /** Nothing while the feature has nothing to show. */
  readonly state: (value: T, host: Host) => BarIconState | false | undefined;
}

/**
 * A feature's icon; the server says where it stands:
 * `always: [barIcon({ icon: 'QUEST', picture: 'ui/scroll', caption: 'quest_icon', open, source: quest, state: (q) => ({ badge: q.ready }) })]`.
 */
export const barIcon =
  <T>(look: BarIconLook | (BarIconLook & Following<T>)): Flow =>
  (host) => {
    if (!('source' in look)) return showBarIcon(host, look);
    const { source, state } = look;
    showBarIcon(host, look, { watch: (life, see) => host.get(source).watch(life, (value) => see(state(value, host))) });
    if (look.flag === undefined) return asked(host, source.ask?.(host));
    return stateSwitch(host, watchUnlocked(host, look.flag), (me, isOpen) => isOpen && asked(me, source.ask?.(me)));
  };
