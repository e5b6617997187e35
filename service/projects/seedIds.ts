const COUNT = 10;

export const SEEDED_PROJECTS: readonly string[] = Array.from(
  { length: COUNT },
  (_, index) => `e0000000-0000-4000-8000-${String(index + 1).padStart(12, '0')}`,
);

/** The example project, and the one that contains the main assistant. */
export const [EXAMPLE_PROJECT = '', ASSISTANT_PROJECT = ''] = SEEDED_PROJECTS.slice(-2).reverse();
