import { Moon, Sun } from 'lucide-react'
import { Button } from '../components/Button.tsx'
import { IconButton } from '../components/IconButton.tsx'
import { useTranslator } from '../language/useAppLanguage.ts'
import { useColorTheme } from './useColorTheme.ts'

const TO_LIGHT = { icon: Sun, word: '라이트', title: '라이트 모드', label: '라이트 모드로 전환' }
const TO_DARK = { icon: Moon, word: '다크', title: '다크 모드', label: '다크 모드로 전환' }

interface ThemeButtonProps {
  readonly hasWord?: boolean
  readonly className?: string
}

export function ThemeButton({ hasWord = false, className }: ThemeButtonProps) {
  const t = useTranslator()
  const { isDarkMode, toggleTheme } = useColorTheme()
  const { icon, word, title, label } = isDarkMode ? TO_LIGHT : TO_DARK
  const shared = { icon, title: t(title), className, onClick: toggleTheme }
  return hasWord ? (
    <Button {...shared} kind="ghost" size="lg" aria-label={t(label)}>
      {t(word)}
    </Button>
  ) : (
    <IconButton {...shared} label={t(label)} />
  )
}
