const steps = [1, 2, 3, 4, 5, 10, 12, 15, 20, 30, 60];

/** From the seconds that a field definition gives; what doesn't divide an hour gives single minutes. */
export function toMinuteStep(seconds: number | string | null | undefined): number {
  const minutes = Number(seconds) / 60;
  return steps.includes(minutes) ? minutes : 1;
}
