/**
 * Plays with a number of seeds and returns the faults, each with the seeds that show it. The seeds are always the
 * same, so that only a change of the code can make CI fail. To try new seeds for some minutes, or one of them again:
 * REPLAY_RUNS=300 npx jest replay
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
