/*
 * Draws the heading of a settings tab: icon and title in one line, with a note below.
 */
import type { LucideIcon } from 'lucide-react'

interface SettingsSectionHeaderProps {
  readonly icon: LucideIcon
  readonly title: string
  readonly description: string
}

/**
 * The icon is renamed with a capital because JSX reads a lowercase tag as an HTML element.
 */
export function SettingsSectionHeader({
  icon: Icon,
  title,
  description,
}: SettingsSectionHeaderProps) {
  return (
    <header className="admin-section-header">
      <h2>
        <Icon />
        {title}
      </h2>
      <p className="admin-note">{description}</p>
    </header>
  )
}
