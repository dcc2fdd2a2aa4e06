import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';

type CityStage = 'NONE' | 'BUILDINGS_MENU' | 'CHOOSE_DESIGN' | 'FUEL_MENU' | 'INFO';

/** Where in the city the player is; what stands below takes no taps meanwhile. */
export class CityNavigation extends Observable<readonly CityStage[]> {
  constructor() {
    super(['NONE']);
  }
  get currentStage(): CityStage {
    return this.value.at(-1) ?? 'NONE';
  }
  reset(): void {
    this.value = ['NONE'];
  }
  pushStage(stage: CityStage): void {
    this.value = [...this.value, stage];
  }
  popStage(): void {
    this.value = this.value.slice(0, -1);
  }
}
export const navigation = perSession(() => new CityNavigation());

export async function visit<T>(host: Host, stage: CityStage, show: () => Promise<T>): Promise<T> {
  const way = host.get(navigation);
  way.pushStage(stage);
  try {
    return await show();
  } finally {
    way.popStage();
  }
}
