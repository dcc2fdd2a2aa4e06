import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { build, holder, label, picture, sceneView, states } from '../views/view.ts';
import { rankLooks } from './rank-looks.ts';

export interface RankData {
  readonly rank: number;
  /** The name of its group of ranks, as the server tells it. */
  readonly status: string;
}

const looks = Object.keys(rankLooks);
const lookOf = (status: string) => looks.find((look) => look === status.toUpperCase()) ?? 'DEFAULT';

const badgeParts = { look: states('rankStatus', ...looks), level: label('levelTxt') };
const iconParts = {
  look: states('rankStatus', ...looks),
  avatar: picture('avatar'),
  compact: holder('compactLevel'),
  wide: holder('wideLevel'),
};
const scenes = (ending: string) => ({
  badge: sceneView(`FeatureToolkit/Rank/sceneUserLevel${ending}.object`, badgeParts),
  icon: sceneView(`FeatureToolkit/Rank/sceneUserIcon${ending}.object`, iconParts),
});
const sizes = { normal: scenes(''), small: scenes('Small') };
type Size = keyof typeof sizes;

/** The number of a rank on a plate in the colours of its status. */
export async function showRankBadge(
  host: Host,
  into: SceneNode,
  { rank, status }: RankData,
  { size = 'normal', useDefaultLevel = false }: { size?: Size; useDefaultLevel?: boolean } = {},
): Promise<void> {
  const view = await build(host, sizes[size].badge, into);
  view.look.state = useDefaultLevel ? 'DEFAULT' : lookOf(status);
  view.level.text = String(rank);
}

/** A player's face in the frame of their status. `level` adds the badge: on its corner, or below it. Gives the face, which may change. */
export async function showRankIcon(
  host: Host,
  into: SceneNode,
  data: RankData,
  { size = 'normal', level, avatar = '' }: { size?: Size; level?: 'compact' | 'wide'; avatar?: string } = {},
): Promise<{ picture: string }> {
  const view = await build(host, sizes[size].icon, into);
  view.look.state = lookOf(data.status);
  view.avatar.picture = avatar;
  if (level) await showRankBadge(host, view[level], data, { size });
  return view.avatar;
}
