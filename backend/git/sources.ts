import { posix } from 'node:path'
import type { GitSourceFile } from '../../contract/api/git.ts'
import { gitFailure } from './failures.ts'
import type { Repository, TreeFile } from './repositories.ts'

const MOST_FILES = 80
const MOST_CHARACTERS = 160_000
/** They travel as JSON inside a prompt. */
const MOST_JSON_CHARACTERS = 200_000
/** A Korean character takes three bytes. */
const LARGEST_FILE = 3 * MOST_CHARACTERS
/** From a controller to its service, to the records and to what those hold. */
const MOST_STEPS = 4

/** Only what is named here is ever read, so that settings, keys and certificates stay where they are. */
const SOURCE =
  /\.([cm]?[jt]s|[jt]sx|java|kt|scala|groovy|py|rb|php|go|rs|cs|swift|dart|exs?|c|cc|cpp|h|hpp|proto)$/
const NOT_WRITTEN_BY_HAND =
  /(^|\/)(\.|(node_modules|vendor|venv|site-packages|dist|build|target|obj|coverage)\/)|\.(min|bundle)\.js$/
const TEST = /(^|\/)(tests?|__tests__)\/|[._](test|spec)\.\w+$/
const ROUTES = /route|controller|endpoint|handler|(^|\/)(urls|views|api)\.\w+$|Resource\.\w+$/i

/** The code that an analysis of the folder ("." for all) gets: routes first, then what they refer to. */
export async function selectSources(
  repository: Repository,
  commitSha: string,
  folder: string,
): Promise<readonly GitSourceFile[]> {
  const selection = new Selection(repository, await findSources(repository, commitSha, folder))
  await selection.take(({ path }) => ROUTES.test(path) && !TEST.test(path))
  for (let step = 0; step < MOST_STEPS; step += 1) {
    const names = namesIn(selection.files)
    await selection.take(({ path }) => names.has(nameOf(path)) && !TEST.test(path))
  }
  await selection.take(({ path }) => !TEST.test(path))
  await selection.take(() => true)
  if (selection.files.length === 0) throw gitFailure('GIT_SOURCE_FOLDER_UNAVAILABLE')
  return selection.files
}

async function findSources(repository: Repository, commitSha: string, folder: string) {
  const prefix = folder === '.' ? '' : `${folder}/`
  const sources = (await repository.files(commitSha)).filter(
    ({ path }) =>
      path.startsWith(prefix) &&
      SOURCE.test(path) &&
      !NOT_WRITTEN_BY_HAND.test(path.slice(prefix.length)),
  )
  const sizes = await repository.sizes(sources.map(({ objectId }) => objectId))
  return sources.filter((_, index) => (sizes[index] ?? 0) <= LARGEST_FILE)
}

/** Whole files, as long as there is room for them. */
class Selection {
  readonly files: GitSourceFile[] = []
  readonly #repository: Repository
  readonly #unread: Set<TreeFile>
  #characters = 0
  #jsonCharacters = '[]'.length

  constructor(repository: Repository, sources: readonly TreeFile[]) {
    this.#repository = repository
    this.#unread = new Set(sources)
  }

  async take(isWanted: (file: TreeFile) => boolean) {
    const wanted = [...this.#unread].filter(isWanted).slice(0, MOST_FILES - this.files.length)
    if (wanted.length === 0) return
    const contents = await this.#repository.read(wanted.map(({ objectId }) => objectId))
    for (const [index, file] of wanted.entries()) {
      this.#unread.delete(file)
      this.#add({ path: file.path, content: contents[index] ?? '' })
    }
  }

  #add(file: GitSourceFile) {
    if (file.content.trim() === '' || file.content.includes('\0')) return
    const characters = this.#characters + file.content.length
    const jsonCharacters = this.#jsonCharacters + JSON.stringify(file).length + ','.length
    if (characters > MOST_CHARACTERS || jsonCharacters > MOST_JSON_CHARACTERS) return
    this.files.push(file)
    this.#characters = characters
    this.#jsonCharacters = jsonCharacters
  }
}

/** "order.dto.ts", "order_dto.py" and `OrderDto` are one name. */
const plain = (name: string) => name.toLowerCase().replace(/[._-]/g, '')

const nameOf = (path: string) => plain(posix.parse(path).name)

/** Every language names the file that it imports, with or without a package before it or an ending behind. */
function namesIn(files: readonly GitSourceFile[]): ReadonlySet<string> {
  const words = files.flatMap(({ content }) => content.match(/[\w.-]+/g) ?? [])
  return new Set(
    words.flatMap((word) => [plain(word), nameOf(word), ...word.split('.').map(plain)]),
  )
}
