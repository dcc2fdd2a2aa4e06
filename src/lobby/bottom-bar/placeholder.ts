import type { SceneNode } from '../../engine/nodes/node.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { holdInterruptions } from '../../framework/screen/interrupt.ts';
import { back } from '../../framework/views/view.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { mapped, Observable, stateSwitch } from '../../runtime/observable.ts';
import { move, par, play, type Stateful } from '../../runtime/steps.ts';
import { latest } from '../../runtime/turns.ts';

export type BottomPlaceholderState = 'HIDDEN' | 'SHOWING' | 'SHOWN' | 'HIDING';

interface PlaceholderView {
  readonly showStates: Stateful<'PanelOpenShow' | 'PanelCloseShow'>;
  readonly fade: SceneNode;
  readonly underlay: SceneNode;
}

/** The panel that slides up from behind the lower bar. Outside the lobby it stays hidden. */
class BottomPlaceholder {
  readonly state = new Observable<BottomPlaceholderState>('HIDDEN');
  #slide: ((isUp: boolean) => Promise<unknown>) | undefined;

  expand = async (): Promise<void> => void (await this.#slide?.(true));
  collapse = async (): Promise<void> => void (this.state.value !== 'HIDDEN' && (await this.#slide?.(false)));
  toggle = (): Promise<void> => (this.state.value.startsWith('SHOW') ? this.collapse() : this.expand());

  bind(host: Host, { showStates, fade, underlay }: PlaceholderView): void {
    underlay.visible = fade.visible = false;
    this.#slide = latest(host, async (me, isUp: boolean) => {
      this.state.value = isUp ? 'SHOWING' : 'HIDING';
      fade.visible = true;
      await me.animate(par(move(fade, { alpha: isUp ? 0.75 : 0 }, 200), play(showStates, isUp ? 'PanelOpenShow' : 'PanelCloseShow')));
      underlay.visible = fade.visible = isUp;
      this.state.value = isUp ? 'SHOWN' : 'HIDDEN';
    });
    host.on(underlay.tapped, this.collapse);
    stateSwitch(host, this.state, (me, now) => now === 'SHOWN' && me.on(back, this.collapse));
    const isHidden = mapped(this.state, (now) => now === 'HIDDEN');
    stateSwitch(host, isHidden, (me, nothingIsOpen) => {
      if (nothingIsOpen) return;
      holdInterruptions(me, 'news');
      holdNotices(me);
    });
    host.own(() => {
      this.#slide = undefined;
      this.state.value = 'HIDDEN';
    });
  }
}
export const bottomPlaceholder = perSession(() => new BottomPlaceholder());
