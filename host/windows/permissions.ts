import type { Session } from 'electron'
import { isAppPage, parseWebUrl } from '../urls.ts'

interface PermissionOptions {
  readonly appOrigin: string
  readonly isKnownPage: (pageId: number) => boolean
}

/** Pages may write text to the clipboard and nothing else. */
export function installPagePermissions(
  session: Session,
  { appOrigin, isKnownPage }: PermissionOptions,
): void {
  session.setPermissionRequestHandler((_page, permission, answer, { requestingUrl }) => {
    answer(permission === 'clipboard-sanitized-write' && isAppPage(requestingUrl, appOrigin))
  })
  session.setPermissionCheckHandler(
    (page, permission, requestingOrigin) =>
      permission === 'clipboard-sanitized-write' &&
      // The origin arrives with a slash at its end.
      parseWebUrl(requestingOrigin, { allowHttp: true })?.origin === appOrigin &&
      page !== null &&
      isKnownPage(page.id),
  )
}
