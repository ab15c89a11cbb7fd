/** The tools load it ahead, so that they stand in one step. */
export const loadJsonEditor = async () =>
  (await import('./JsonEditorSurface.tsx')).surfaceAfterSyllable()
