import type { Question } from '../frame/Questions.tsx'
import type { FormatterKind } from '../pageNames.ts'

export interface Formatter {
  readonly name: string
  readonly description: string
  readonly summary: string
  readonly otherNames: readonly string[]
  readonly features: readonly string[]
  /** Search engines read them in the head, people at the foot of the page. */
  readonly questions: readonly Question[]
}

export const FORMATTERS: Readonly<Record<FormatterKind, Formatter>> = {
  'json-formatter': {
    name: 'JSON Formatter · JSON Viewer · JSON 변환기',
    description:
      '무료 JSON 정리 도구, JSON Viewer, JSON 변환기입니다. 로그인 없이 JSON 정렬, 압축, 검증, 오류 위치 확인을 하고 OpenAPI·Swagger JSON은 API 문서 관리로 이어가세요.',
    summary:
      'JSON 정리 도구, JSON 뷰어, JSON 변환기, JSON Validator 기능을 제공하는 무료 개발자 도구입니다.',
    otherNames: [
      'JSON Formatter',
      'JSON Viewer',
      'JSON Validator',
      'JSON 변환기',
      'JSON 정리 도구',
      'JSON 뷰어',
    ],
    features: [
      'JSON formatter',
      'JSON viewer',
      'JSON validator',
      'JSON minifier',
      'JSON pretty print',
      'OpenAPI JSON detection',
    ],
    questions: [
      {
        question: 'JSON Formatter는 어떤 도구인가요?',
        answer: '한 줄로 압축된 JSON에 줄바꿈과 들여쓰기를 넣어 읽기 쉽게 정렬합니다.',
      },
      {
        question: 'JSON Viewer로도 쓸 수 있나요?',
        answer:
          '네. 코드 편집기에서 구조를 살펴보고 객체, 배열, 키, 값의 개수와 깊이를 요약으로 확인할 수 있습니다.',
      },
      {
        question: 'JSON 변환기는 무엇을 변환하나요?',
        answer: '같은 JSON을 읽기 좋은 정렬 형태나 공백 없는 압축 형태로 변환합니다.',
      },
    ],
  },
  'sql-formatter': {
    name: 'SQL Formatter · SQL Beautifier · SQL 정렬',
    description:
      '무료 SQL 정리 도구입니다. 로그인 없이 PostgreSQL, MySQL, SQL Server, SQLite 쿼리를 정렬하고 복사·다운로드한 뒤 API 문서 관리 흐름으로 이어가세요.',
    summary:
      'SQL 정리 도구, SQL Beautifier, SQL Query Formatter 기능을 제공하는 무료 개발자 도구입니다.',
    otherNames: [
      'SQL Formatter',
      'SQL Beautifier',
      'SQL Query Formatter',
      'SQL 정리 도구',
      'SQL 정렬',
    ],
    features: [
      'SQL formatter',
      'SQL beautifier',
      'SQL query formatter',
      'PostgreSQL formatter',
      'MySQL formatter',
      'SQL Server formatter',
      'SQLite formatter',
    ],
    questions: [
      {
        question: 'SQL Formatter는 어떤 도구인가요?',
        answer: '읽기 어려운 SQL에 줄바꿈과 들여쓰기를 넣어 구조가 보이도록 정렬합니다.',
      },
      {
        question: '어떤 SQL 문법을 지원하나요?',
        answer: 'PostgreSQL, MySQL, SQL Server, SQLite와 Standard SQL을 지원합니다.',
      },
      {
        question: '입력한 SQL이 서버로 전송되나요?',
        answer: '아니요. 정렬은 브라우저 안에서만 처리합니다.',
      },
    ],
  },
}
