import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** By path: a text, a symbolic link, or null to delete the file. */
export type Files = Readonly<Record<string, string | { readonly linkTo: string } | null>>

export type Repositories = ReturnType<typeof createRepositories>
export type Repository = ReturnType<Repositories['add']>

/** A folder for `QUORVANE_GIT_REPOSITORIES`. */
export function createRepositories() {
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-git-'))
  return {
    folder,
    /** An empty bare repository, such as "acme/shop.git", whose default branch is `main`. */
    add: (name: string) => createRepository(join(folder, name)),
    remove: () => rmSync(folder, { recursive: true }),
  }
}

/** The text of an OpenAPI file: `openApiText({ 'GET /orders': '주문 목록' })`. */
export function openApiText(summaries: Readonly<Record<string, string>>, more: object = {}) {
  const paths: Record<string, object> = {}
  for (const [operation, summary] of Object.entries(summaries)) {
    const [method = '', path = ''] = operation.split(' ')
    paths[path] = { ...paths[path], [method.toLowerCase()]: { summary } }
  }
  return JSON.stringify({ openapi: '3.0.3', info: { title: 'Shop' }, paths, ...more })
}

function createRepository(directory: string) {
  // Without the settings and variables of whoever runs the tests.
  const git = (words: readonly string[], input = '') =>
    execFileSync('git', [`--git-dir=${directory}`, ...words], {
      input,
      encoding: 'utf8',
      env: { PATH: process.env.PATH, GIT_CONFIG_NOSYSTEM: '1' },
    }).trim()
  mkdirSync(directory, { recursive: true })
  git(['init', '--quiet', '--bare', '--template=', '--initial-branch=main'])
  const heads = new Map<string, string>()
  return {
    directory,
    git,
    /** One more commit on the branch, which keeps the files that are not named. Answers its id. */
    push(files: Files, { branch = 'main', message = 'Update' } = {}): string {
      const parent = heads.get(branch)
      const commit = [
        `commit refs/heads/${branch}`,
        'mark :1',
        'committer Dev <dev@example.com> 1772442000 +0000',
        data(message),
        ...(parent ? [`from ${parent}`] : []),
        ...Object.entries(files).map(fileCommand),
        'get-mark :1\n',
      ]
      const id = git(['fast-import', '--quiet'], commit.join('\n'))
      heads.set(branch, id)
      return id
    },
  }
}

function fileCommand([path, file]: [string, Files[string]]): string {
  if (file === null) return `D ${path}`
  return typeof file === 'string'
    ? `M 100644 inline ${path}\n${data(file)}`
    : `M 120000 inline ${path}\n${data(file.linkTo)}`
}

const data = (text: string) => `data ${Buffer.byteLength(text)}\n${text}`
