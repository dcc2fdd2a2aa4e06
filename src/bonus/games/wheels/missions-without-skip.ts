import { missionSelector } from './missions.ts';

export default missionSelector();
