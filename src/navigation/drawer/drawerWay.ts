import { type Motion, SETTLE_SPRING } from './drawerMotion';

export const FRAME_MS = 1000 / 60;
/** A spring moves little in one of them. */
const STEPS_A_FRAME = 8;
const STEP = FRAME_MS / 1000 / STEPS_A_FRAME;
const ARRIVED = 0.0005;

const EASING = { out: (share: number) => 1 - (1 - share) ** 3, in: (share: number) => share ** 3 };

function sprung(from: number, target: 0 | 1, velocity: number): number[] {
  const { damping, stiffness, mass } = SETTLE_SPRING;
  const positions = [from];
  let left = target - from;
  const side = Math.sign(left);
  let speed = velocity;
  while (left * side > ARRIVED) {
    for (let step = 0; step < STEPS_A_FRAME; step += 1) {
      speed += ((stiffness * left - damping * speed) / mass) * STEP;
      left -= speed * STEP;
    }
    positions.push(left * side > ARRIVED ? target - left : target);
  }
  return positions;
}

/** Where the drawer stands, frame by frame, on its way. */
export function wayOfDrawer(from: number, target: 0 | 1, motion: Motion): readonly number[] {
  if (motion.kind === 'spring') return sprung(from, target, motion.velocity);
  const frames = Math.round(motion.duration / FRAME_MS);
  const ease = EASING[motion.easing];
  return Array.from({ length: frames + 1 }, (_, frame) => from + (target - from) * ease(frame / frames));
}
