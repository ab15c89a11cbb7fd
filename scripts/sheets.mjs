import { build } from 'vite'

// The pages on which tests and benchmarks open one editor or component at a time, built as the application is. Each by
// itself: what a build loads at its start runs on all of its pages.
for (const folder of ['editors/sheet', 'core/components/sheet']) {
  await build({
    logLevel: 'error',
    build: {
      outDir: `../dist/tested/sheets/${folder}`,
      sourcemap: false,
      rolldownOptions: { input: `ui/${folder}/index.html` },
    },
  })
}
