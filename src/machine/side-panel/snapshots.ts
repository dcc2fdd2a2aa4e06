import type { Widget } from '../../framework/widgets/widget.ts';
import type { Host } from '../../runtime/host.ts';
import { byKey, lenient, list, num, text } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';

/** What the player last saw of each widget, so that its bar runs up from there. */
const Snapshots = saved({
  MSP_WIDGET_SNAPSHOTS: lenient(byKey({ action: text, progress: num, timer: num, scoreTags: list({ text }) })),
});

export const withSeenProgress = (host: Host, widget: Widget): Widget => ({
  ...widget,
  seenProgress: host.get(Snapshots).MSP_WIDGET_SNAPSHOTS?.[widget.id]?.progress,
});

export function keepSnapshots(host: Host, widgets: readonly Widget[]): void {
  const kept = host.get(Snapshots);
  const now = widgets.map((widget) => {
    const { action = '', progress = 0, until: timer = 0, counter } = widget.state.value;
    return [widget.id, { action, progress, timer, scoreTags: counter ? [{ text: counter }] : [] }] as const;
  });
  kept.MSP_WIDGET_SNAPSHOTS = { ...kept.MSP_WIDGET_SNAPSHOTS, ...Object.fromEntries(now) };
}
