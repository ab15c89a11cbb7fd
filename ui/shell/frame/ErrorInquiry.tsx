/*
 * Shows the shared inquiry form limited to error reports, with the sender's details filled in from
 * the shell. describeSituation turns the same shell into a block of text that the form receives as
 * the prefix of the message. Closing the form resets the shell's open dialog to null.
 */
import { InquiryModal } from '../../../site/contact/InquiryModal.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { MAIN_MENU_ITEMS } from '../../core/menus/mainMenu.ts'
import type { Shell } from '../useShell.ts'

/** The inquiry form with what the user would otherwise have to describe. */
export function ErrorInquiry({ shell }: { readonly shell: Shell }) {
  useAppLanguage()
  const { user, workspaces } = shell
  // The username also serves as the email address, but only if it contains '@'; otherwise that
  // field starts empty.
  const username = user?.username ?? ''
  return (
    <DialogPortal layer="top">
      <InquiryModal
        initialKind="error-report"
        availableKinds={['error-report']}
        initialValues={{
          companyName: workspaces.activeWorkspace?.name ?? translate('Quorvane 사용자'),
          contactName: user?.displayName || username,
          email: username.includes('@') ? username : '',
        }}
        presentation={{
          contextNote: translate(
            '현재 메뉴, 워크스페이스, 계정, URL 정보가 문의 내용 앞에 자동으로 포함됩니다.',
          ),
          submitMessagePrefix: describeSituation(shell),
        }}
        onClose={() => shell.setOpenDialog(null)}
      />
    </DialogPortal>
  )
}

/**
 * Builds one line each for the heading, menu, workspace, account and page address. An unlisted
 * menu appears under its id. A workspace 'Docs' with id 7 reads 'Docs (#7)'; without one, the word
 * for none stands alone.
 */
function describeSituation({ activeMenu, user, workspaces }: Shell): string {
  const workspace = workspaces.activeWorkspace
  const menu = MAIN_MENU_ITEMS.find(({ id }) => id === activeMenu)
  return [
    translate('[오류 문의]'),
    translate('메뉴: {0}', { 0: menu?.label ?? activeMenu }),
    translate('워크스페이스: {0}{1}', {
      0: workspace?.name ?? translate('없음'),
      1: workspace ? ` (#${workspace.id})` : '',
    }),
    translate('계정: {0} / {1}', {
      0: user?.displayName || (user?.username ?? ''),
      1: user?.username ?? '',
    }),
    `URL: ${window.location.href}`,
  ].join('\n')
}
