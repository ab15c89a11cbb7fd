/** Whoever loads late and shows the editor at once loads it ahead, so that both stand in one step. */
export const loadJsonEditor = async () =>
  (await import('./JsonEditorSurface.tsx')).JsonEditorSurface
