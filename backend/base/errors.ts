import { fill } from './text.ts'

/** A refusal that the caller is told of: its message is a whole sentence for the user. */
export class Failure<Code extends string = string> extends Error {
  readonly status: number
  readonly code: Code

  constructor(status: number, code: Code, message: string) {
    super(message)
    this.status = status
    this.code = code
  }
}

/** Status and message of each refusal; a third value is the code, when several messages share one. */
type FailureTable = Readonly<
  Record<string, readonly [status: number, message: string, code?: string]>
>

/** Makes the refusals of one family: `throw accountFailure('EMAIL_TAKEN')`. */
export function failures<const Table extends FailureTable>(table: Table) {
  return (name: keyof Table & string, ...values: (string | number)[]): Failure<CodesOf<Table>> => {
    const [status, message, code] = table[name] as FailureTable[string]
    return new Failure(status, (code ?? name) as CodesOf<Table>, fill(message, ...values))
  }
}

type CodesOf<Table extends FailureTable> = {
  [Name in keyof Table]: Table[Name] extends readonly [number, string, infer Code] ? Code : Name
}[keyof Table] &
  string

/** The refusals that all families share. */
export const failure = failures({
  AUTH_REQUIRED: [401, '로그인이 만료되었습니다. 다시 로그인해 주세요.'],
  NOT_MEMBER: [403, '이 워크스페이스에 접근할 권한이 없습니다.'],
  ADMIN_ONLY: [403, '워크스페이스 관리자만 할 수 있는 작업입니다.'],
  FORBIDDEN: [403, '이 작업을 수행할 권한이 없습니다.'],
  SAMPLE_WORKSPACE: [
    403,
    '샘플 워크스페이스입니다. 문서 작성을 체험할 수 있으며 공유와 초대는 비활성화됩니다.',
  ],
  NOT_FOUND: [404, 'Not Found'],
  WORKSPACE_NOT_FOUND: [404, '워크스페이스를 찾을 수 없습니다.'],
  CATEGORY_NOT_FOUND: [404, '카테고리를 찾을 수 없습니다.'],
  DOCUMENT_NOT_FOUND: [404, '문서를 찾을 수 없습니다.'],
  NAME_REQUIRED: [400, '이름은 비워 둘 수 없습니다.'],
  NAME_TOO_LONG: [400, '이름은 120자 이하로 입력해 주세요.'],
  INVALID_EMAIL: [400, '이메일 형식으로 입력해 주세요.'],
  VALIDATION_FAILED: [400, '입력한 내용을 확인해 주세요.'],
  BODY_INCOMPLETE: [408, '보낸 내용이 끝까지 도착하지 않았습니다. 다시 시도해 주세요.'],
  TOO_LARGE: [413, '보낸 내용이 너무 큽니다. 내용을 줄여 다시 시도해 주세요.'],
  TOO_MANY_REQUESTS: [429, '요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.'],
  SERVER_ERROR: [500, '요청을 완료하지 못했습니다. 다시 시도해 주세요.'],
})
