type Fact = {
  /** The value when the device last wrote its state. */
  written?: string;
  latest?: string;
  /** The values since then. If the app is ended, they are lost, unless they had been sent. */
  open: string[];
  isNew: boolean;
};

/** Records what the crew did, and what of it the device must not lose. */
export const createDiary = () => {
  const facts = new Map<string, Fact>();
  return {
    facts,
    note: (name: string, value: string) => {
      const fact = facts.get(name);
      facts.set(name, { ...fact, latest: value, open: [...(fact?.open ?? []), value], isNew: true });
    },
    write: () => {
      for (const [name, { latest, isNew }] of facts)
        if (isNew) facts.set(name, { written: latest, latest, open: [], isNew: false });
    },
    kill: () => {
      for (const fact of facts.values()) Object.assign(fact, { latest: fact.written, isNew: false });
    },
    /** Whether the value is one that may be left at the end. */
    allows: (name: string, value: string | undefined) => {
      const fact = facts.get(name);
      return !fact || value === fact.written || (value !== undefined && fact.open.includes(value));
    },
  };
};

export type Diary = ReturnType<typeof createDiary>;
