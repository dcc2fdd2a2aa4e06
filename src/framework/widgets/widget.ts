import type { SceneNode } from '../../engine/nodes/node.ts';
import { Alarm, clock } from '../../runtime/clock.ts';
import { type Ask, type Flow, type Host, perSession } from '../../runtime/host.ts';
import type { Provider } from '../../runtime/inject.ts';
import { type Observable, OwnedList, type Watchable } from '../../runtime/observable.ts';
import { isSameData } from '../../runtime/same-data.ts';
import type { WidgetType } from '../../runtime/server/kinds.ts';
import type { Theme } from '../look/theme.ts';
import type { Art } from '../views/dynamic-art.ts';

/** What a widget tells at the moment. What is left out is not shown. */
export interface WidgetState {
  /** From 0 to 1. */
  readonly progress?: number | undefined;
  /** On the bar, such as "3/10"; without `progress` in a field of its own. */
  readonly counter?: string | undefined;
  /** Below the bar, before the timer, such as "2/3": which of several missions it is. */
  readonly status?: string | undefined;
  /** The red dot, with a number or without. */
  readonly dot?: number | boolean | undefined;
  /** Its timer counts down to this moment, and then the widget goes. */
  readonly until?: number | undefined;
  /** The timer is red when no more ms are left. */
  readonly urgentMs?: number | undefined;
  /** It shows a lock, and a tap tells this text instead of opening it. */
  readonly locked?: string | undefined;
  /** The caption of a green button, such as "PLAY". */
  readonly action?: string | undefined;
  /** A state of the frame; the standard one knows `plain` and `shining`. */
  readonly frame?: string | undefined;
}

/** The places of a tile that a season's pictures may take. */
export type WidgetAsset = 'Background' | 'Frame' | 'Logo' | 'LiquidColor1' | 'LiquidColor2';

/** Shows something of a feature in a node, for as long as the host lives. */
export type Content = (host: Host, into: SceneNode) => unknown;
/** The same for a whole tile. What a tap opens there goes through `opens`, and stays when the list takes the tile away. */
export type TileContent = (host: Host, into: SceneNode, opens: (flow: Flow) => Promise<unknown>) => unknown;

export interface WidgetLook {
  readonly type: WidgetType;
  /** Of a feature that shows several missions at once, a widget each: the mission's id. */
  readonly mission?: string;
  /** The key of its name, for tabs. */
  readonly title?: string;
  /** A picture, or a view of the feature's own. */
  readonly logo: Art | Content;
  /** What its bar counts; it stands on the bar's left end. */
  readonly token?: Content;
  readonly theme?: Theme;
  /** `liquid` is a bowl that fills; a function builds the whole tile instead. */
  readonly tile?: 'standard' | 'liquid' | TileContent;
  readonly assets?: { readonly assetId: string; readonly assets: Readonly<Partial<Record<WidgetAsset, string>>> };
  /** What `flyToWidget` sends; the logo unless said. */
  readonly flyIcon?: Art;
  /** What a panel shows when the widget is expanded, or its tab is open. */
  readonly expanded?: Content;
  readonly open: (host: Host) => unknown;
}

export interface Widget extends WidgetLook {
  /** Its name among all widgets: that of its mission, or else its type. */
  readonly id: string;
  /** The feature; `open` and its own views run with its services. */
  readonly owner: Host;
  readonly state: Observable<WidgetState>;
  /** Its bar runs up from here when the tile shows. */
  readonly seenProgress?: number | undefined;
}
/** A feature's widget, or that of one of its missions. */
export type WidgetName = WidgetType | Pick<WidgetLook, 'type' | 'mission'>;

/** A name without a mission means any of the feature's widgets. */
export const isNamed = (widget: Pick<WidgetLook, 'type' | 'mission'>, name: WidgetName): boolean =>
  typeof name === 'string'
    ? widget.type === name
    : widget.type === name.type && (widget.mission ?? name.mission) === (name.mission ?? widget.mission);

/** All that want to be shown now, in the order in which they came. Panels choose among them. */
export const widgets = perSession(() => new OwnedList<Widget>());

/** ms. An end that the server tells as "in so many ms" comes out a little different each time. */
const jitter = 1000;

/** Tells each state that differs from the one before. It is gone when its timer is over. */
const untilOver = (source: Watchable<WidgetState | false | undefined>): Watchable<WidgetState | undefined> => ({
  watch(life, see) {
    let last: WidgetState | false | undefined;
    const alarm = new Alarm(life, () => see(undefined));
    source.watch(life, (told) => {
      const { until: end } = last || {};
      const state = told && Math.abs(told.until! - end!) < jitter ? { ...told, until: end } : told;
      if (last && isSameData(state, last)) return;
      last = state;
      const { until = Infinity } = state || {};
      const isOver = !state || until <= clock.now();
      see(isOver ? undefined : state);
      alarm.set(isOver ? Infinity : until);
    });
  },
});

/** Offers a widget to all panels while the host lives and there is a state. */
export const showFeatureWidget = (owner: Host, look: WidgetLook, source: Watchable<WidgetState | false | undefined>): void =>
  owner.get(widgets).addWhile(owner, untilOver(source), (state) => ({ ...look, id: look.mission ?? look.type, owner, state }));

export interface WidgetOf<T> extends WidgetLook {
  /** A live value, which is asked for, or any other that the feature's host can get and watch. */
  readonly source: Provider<Watchable<T>> & Partial<Ask<void, T>>;
  /** Nothing while the feature has nothing to show. */
  readonly state: (value: T, host: Host) => WidgetState | false | undefined;
}

/**
 * A feature's tile, declared once for the lobby and all machines:
 * `always: [widget({ type: 'QUEST_V3', logo: 'Quest/logo', source: quest, state: (q) => ({ progress: q.done, until: q.endsAt }), open })]`.
 */
export const widget =
  <T>({ source, state, ...look }: WidgetOf<T>): Flow =>
  (host) => {
    showFeatureWidget(host, look, { watch: (life, see) => host.get(source).watch(life, (value) => see(state(value, host))) });
    return source.ask?.(host);
  };

/** The look of a bowl whose pictures all come from one dynamic asset: `widget({ ...liquidWidget(assetId), type, … })`. */
export const liquidWidget = (assetId: string) =>
  ({
    tile: 'liquid',
    logo: { assetId, assetName: 'widget_logo' },
    flyIcon: { assetId, assetName: 'widget_tokens' },
    assets: {
      assetId,
      assets: { LiquidColor1: 'widget_liquid_0', LiquidColor2: 'widget_liquid_1', Background: 'widget_bg', Frame: 'widget_frame' },
    },
  }) as const satisfies Partial<WidgetLook>;

export interface PinnedWidget {
  readonly type: WidgetType;
  readonly owner: Host;
  readonly content: Content;
}
/** Those that wait for the one pinned place of a machine; the first is the active one. */
export const pinnedWidgets = perSession(() => new OwnedList<PinnedWidget>());

/** Queues a view for the pinned place while the host lives. A second one of the same type is ignored. */
export function showPinnedWidget(owner: Host, type: WidgetType, content: Content): void {
  const queue = owner.get(pinnedWidgets);
  if (!queue.value.some((other) => other.type === type)) queue.add(owner, { type, owner, content });
}

/** A host with a feature's services, in a panel's part of the screen, that ends with either. */
export function guestOf(panel: Host, feature: Host): Host {
  const guest = feature.at(panel.place);
  guest.own(panel.own(() => guest.end()));
  return guest;
}
