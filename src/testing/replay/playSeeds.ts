/**
 * Plays from a number of seeds and gives the faults, each with the seeds that show it. They are always the same, so
 * that only a change turns CI red. By hand, fresh seeds for minutes, and one of them again:
 * REPLAY_RUNS=10000 npx jest replay
 * REPLAY_RUNS=1 REPLAY_SEED=4711 npx jest replay
 */
export const playSeeds = async (usualRuns: number, play: (seed: number) => string[] | Promise<string[]>) => {
  const runs = Number(process.env.REPLAY_RUNS ?? usualRuns);
  const first = Number(process.env.REPLAY_SEED ?? (process.env.REPLAY_RUNS ? Date.now() % 1e9 : 1));
  process.stdout.write(`replay: ${runs} runs from seed ${first}\n`);
  const failed: { [fault: string]: number[] } = {};
  for (let seed = first; seed < first + runs; seed++)
    for (const fault of await play(seed)) failed[fault] = [...(failed[fault] ?? []), seed];
  return failed;
};
