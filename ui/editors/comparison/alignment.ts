/** An added entry exists only in the later state, a removed one only in the earlier. */
export type DiffKind = 'added' | 'removed' | 'unchanged'

/** One step through two lists, and the places in both at which it is taken. */
export interface Step {
  readonly kind: DiffKind
  readonly previousIndex: number
  readonly currentIndex: number
}

/** What the search keeps grows with the square of this. */
const MOST_DIFFERENCES = 2000

/**
 * The shortest way from one list to the other; of equally short ones, that which removes first.
 * With more than `MOST_DIFFERENCES`, what the search did not get to counts as replaced.
 */
export function align(previous: readonly string[], current: readonly string[]): Step[] {
  const steps: Step[] = []
  let i = 0
  let j = 0
  const take = (kind: DiffKind) => {
    steps.push({ kind, previousIndex: i, currentIndex: j })
    if (kind !== 'added') i += 1
    if (kind !== 'removed') j += 1
  }
  const haveBoth = () => i < previous.length && j < current.length

  while (haveBoth() && previous[i] === current[j]) take('unchanged')

  const { rounds, reached } = searchFromEnd(previous.slice(i), current.slice(j))
  while (previous.length - i > reached.x) take('removed')
  while (current.length - j > reached.y) take('added')

  let differences = rounds.length - 1
  while (haveBoth()) {
    if (previous[i] === current[j]) {
      take('unchanged')
      continue
    }
    differences -= 1
    const x = previous.length - i - 1
    const y = current.length - j
    take(reachOf(rounds[differences], x - y) >= x ? 'removed' : 'added')
  }
  while (i < previous.length) take('removed')
  while (j < current.length) take('added')
  return steps
}

/** The last `x` previous and the last `y` current entries. Its diagonal is `x - y`. */
interface Ends {
  readonly x: number
  readonly y: number
}

/** Round d holds for the diagonals -d, -d + 2 … d the largest `x` that d differences explain. */
type Round = Int32Array

/** Myers' search, backwards: so the way can be read forwards, knowing what each choice costs. */
function searchFromEnd(previous: readonly string[], current: readonly string[]) {
  const whole: Ends = { x: previous.length, y: current.length }
  const rounds: Round[] = []
  for (let differences = 0; ; differences += 1) {
    const before = rounds.at(-1)
    const round = new Int32Array(differences + 1)
    for (let slot = 0; slot <= differences; slot += 1) {
      const diagonal = 2 * slot - differences
      let x = Math.max(reachOf(before, diagonal - 1) + 1, reachOf(before, diagonal + 1))
      let i = whole.x - x - 1
      let j = whole.y - (x - diagonal) - 1
      for (; i >= 0 && j >= 0 && previous[i] === current[j]; i -= 1, j -= 1) x += 1
      round[slot] = x
    }
    rounds.push(round)
    if (reachOf(round, whole.x - whole.y) >= whole.x) return { rounds, reached: whole }
    if (differences === MOST_DIFFERENCES) return { rounds, reached: longestEnds(round, whole) }
  }
}

/** -1 for a diagonal that the round does not hold. */
function reachOf(round: Round | undefined, diagonal: number): number {
  if (!round) return -1
  const doubled = diagonal + round.length - 1
  return doubled < 0 || doubled % 2 === 1 ? -1 : (round[doubled / 2] ?? -1)
}

function longestEnds(round: Round, whole: Ends): Ends {
  let longest: Ends = { x: 0, y: 0 }
  for (const [slot, reach] of round.entries()) {
    const diagonal = 2 * slot - (round.length - 1)
    // The search runs on past the beginning of the shorter list.
    const x = Math.min(reach, whole.x, whole.y + diagonal)
    const y = x - diagonal
    if (x >= 0 && y >= 0 && x + y > longest.x + longest.y) longest = { x, y }
  }
  return longest
}
