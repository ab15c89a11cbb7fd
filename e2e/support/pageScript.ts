import { build } from 'rolldown'

/** The exports of a module as a script that gives them to a page under the name. */
export async function pageScript(name: string, module: string): Promise<string> {
  const { output } = await build({
    input: module,
    platform: 'browser',
    transform: { define: { 'import.meta.env': '{}' } },
    output: { format: 'iife', name },
    write: false,
  })
  return output[0].code
}
