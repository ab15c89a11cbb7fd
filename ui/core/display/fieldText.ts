import { translate } from '../language/translate.ts'

export function errorCodeLabel(statusCode: string | number | null | undefined): string {
  return String(statusCode ?? '').trim() || translate('코드 미입력')
}
