export interface DecisionChoice {
  readonly value: string
  readonly label: string
}

interface DecisionBase {
  readonly id: number
  /** A Korean source text or a translated one. */
  readonly message: string
  /** Receives the answer when the dialog is closed: true, a text, or null for a refusal. */
  readonly resolve: (answer: DecisionAnswer) => void
}

export type DecisionAnswer = boolean | string | null

export interface PromptRequest extends DecisionBase {
  readonly kind: 'prompt'
  readonly defaultValue: string
  readonly choices?: readonly DecisionChoice[]
  /** Shows the value for copying. */
  readonly readOnly?: boolean
}

export type DecisionRequest =
  (DecisionBase & { readonly kind: 'confirm' | 'alert' }) | PromptRequest

type WithoutId<Request> = Request extends unknown ? Omit<Request, 'id'> : never

const waiting: DecisionRequest[] = []
const listeners = new Set<() => void>()
let current: DecisionRequest | null = null
let lastId = 0

/**
 * Asks about a destructive or far-reaching step. The dialog takes its verb from the question.
 * The signal takes the question back, which counts as a no.
 */
export async function confirmAction(message: string, signal?: AbortSignal): Promise<boolean> {
  return (await ask((resolve) => ({ kind: 'confirm', message, resolve }), signal)) === true
}

/** The text of the field, or null when the user cancels. */
export async function promptForText(
  message: string,
  defaultValue = '',
  options: Pick<PromptRequest, 'choices' | 'readOnly'> = {},
): Promise<string | null> {
  const answer = await ask((resolve) => ({
    kind: 'prompt',
    message,
    defaultValue,
    ...options,
    resolve,
  }))
  return typeof answer === 'string' ? answer : null
}

export async function showAlert(message: string): Promise<void> {
  await ask((resolve) => ({ kind: 'alert', message, resolve }))
}

function enqueueDecision(request: WithoutId<DecisionRequest>): number {
  lastId += 1
  const id = lastId
  waiting.push({ ...request, id })
  if (!current) showNext()
  return id
}

function withdrawDecision(id: number): void {
  const place = waiting.findIndex((request) => request.id === id)
  if (place >= 0) waiting.splice(place, 1)[0]?.resolve(null)
  else resolveDecision(id, null)
}

/** Takes back every question, which counts as a no: whoever was asked is gone. */
export function withdrawDecisions(): void {
  for (const { id } of [...waiting, ...(current ? [current] : [])]) withdrawDecision(id)
}

/** Closes the dialog on screen; a late click on one that is gone changes nothing. */
export function resolveDecision(id: number, answer: DecisionAnswer): void {
  if (current?.id !== id) return
  const { resolve } = current
  showNext()
  resolve(answer)
}

export function subscribeDecisions(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** The request on screen. */
export function getCurrentDecision(): DecisionRequest | null {
  return current
}

function ask(
  build: (resolve: (answer: DecisionAnswer) => void) => WithoutId<DecisionRequest>,
  signal?: AbortSignal,
): Promise<DecisionAnswer> {
  if (signal?.aborted) return Promise.resolve(null)
  return new Promise((resolve) => {
    const id = enqueueDecision(build(resolve))
    signal?.addEventListener('abort', () => withdrawDecision(id), { once: true })
  })
}

function showNext(): void {
  current = waiting.shift() ?? null
  for (const listener of [...listeners]) listener()
}
