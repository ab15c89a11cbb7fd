/** The names under which people look for the JSON formatter; its page shows the first four. */
export const JSON_TOOL_KEYWORDS = [
  'JSON 정리 도구',
  'JSON Viewer',
  'JSON 변환기',
  'JSON Formatter',
  'JSON Validator',
] as const
